export const SKY = "#A9E1FF";
export const INK = "#16224F";
export const RED = "#F2402F";
export const YELLOW = "#FFC926";
export const BLUE = "#2B6BFF";
export const GREEN = "#19B072";
export const WHITE = "#FFFFFF";

/** The teacher: head and shoulders in a box of 1000 by 1200, beak to the left and wide open. */
export const PARROT = `
  <path d="M330 420C300 760 330 1010 470 1200H1000V1010C980 800 900 560 820 420Z" fill="${RED}"/>
  <path d="M640 640C900 620 990 820 1000 1010V1200H760C650 1060 600 830 640 640Z" fill="${YELLOW}"/>
  <path d="M720 790C900 790 985 930 1000 1060V1200H850C760 1090 710 940 720 790Z" fill="${GREEN}"/>
  <path d="M810 930C930 940 990 1030 1000 1110V1200H920C850 1130 810 1030 810 930Z" fill="${BLUE}"/>
  <path d="M560 90C600 10 690 0 740 20C700 50 690 90 700 130C760 80 830 90 860 120C800 130 770 170 760 220Z" fill="${YELLOW}"/>
  <circle cx="560" cy="370" r="310" fill="${RED}"/>
  <path d="M270 330C290 200 420 170 500 230C590 300 570 480 470 530C370 570 270 500 270 330Z" fill="${WHITE}"/>
  <path d="M392 470H500M380 500H478M402 530H450" stroke="${RED}" stroke-width="10" stroke-linecap="round"/>
  <path d="M330 250C200 200 60 280 30 470C24 530 60 540 84 500C120 440 200 420 300 424Z" fill="${INK}"/>
  <path d="M300 560C230 620 160 620 120 580C170 570 210 520 250 470L330 480Z" fill="${INK}"/>
  <path d="M300 424C250 430 230 450 250 480C270 520 300 540 316 520Z" fill="#FF8FA3"/>
  <circle cx="432" cy="330" r="58" fill="${INK}"/><circle cx="414" cy="312" r="19" fill="${WHITE}"/>`;
