export const SKY = "#A9E1FF";
export const INK = "#16224F";
export const RED = "#F2402F";
export const YELLOW = "#FFC926";
export const BLUE = "#2B6BFF";
export const GREEN = "#19B072";
export const WHITE = "#FFFFFF";

/** The teacher: head and shoulders in a box of 1000 by 1200, beak to the left and wide open. */
export const PARROT = `
  <path d="M330 420C300 760 330 1010 470 1200H968C990 940 940 640 820 420Z" fill="${RED}"/>
  <path d="M600 680C760 600 900 760 918 980C926 1070 920 1140 908 1200H736C630 1060 560 860 600 680Z" fill="${YELLOW}"/>
  <path d="M676 812C800 780 888 900 900 1050C905 1110 902 1160 894 1200H792C714 1090 658 950 676 812Z" fill="${GREEN}"/>
  <path d="M756 934C840 924 880 1010 886 1100C889 1140 886 1174 880 1200H838C780 1120 742 1030 756 934Z" fill="${BLUE}"/>
  <path d="M560 90C600 10 690 0 740 20C700 50 690 90 700 130C760 80 830 90 860 120C800 130 770 170 760 220Z" fill="${YELLOW}"/>
  <circle cx="560" cy="370" r="310" fill="${RED}"/>
  <path d="M270 330C290 200 420 170 500 230C590 300 570 480 470 530C370 570 270 500 270 330Z" fill="${WHITE}"/>
  <path d="M392 470H500M380 500H478M402 530H450" stroke="${RED}" stroke-width="10" stroke-linecap="round"/>
  <path d="M330 250C200 200 60 280 30 470C24 530 60 540 84 500C120 440 200 420 300 424Z" fill="${INK}"/>
  <path d="M300 560C230 620 160 620 120 580C170 570 210 520 250 470L330 480Z" fill="${INK}"/>
  <path d="M300 424C250 430 230 450 250 480C270 520 300 540 316 520Z" fill="#FF8FA3"/>
  <circle cx="432" cy="330" r="58" fill="${INK}"/><circle cx="414" cy="312" r="19" fill="${WHITE}"/>`;
