/*
 * Pins the conversion between dates and stored seconds in both directions.
 */
import { expect, test } from "vitest";
import { ReferenceDate } from "./ReferenceDate.ts";

test("stored times count seconds from the start of 2001", () => {
  expect(ReferenceDate.fromDate(new Date("2001-01-01T00:00:01.250Z"))).toBe(1.25);
});

// Date cuts fractions of a millisecond: 978307199999.6 becomes 978307199999.
test.each([
  [0.0004, 978307200000],
  [-0.0004, 978307199999],
  [ReferenceDate.DISTANT_PAST, -62135769600000],
])("stored time %d is Unix millisecond %d", (stored, milliseconds) => {
  expect(ReferenceDate.toDate(stored).getTime()).toBe(milliseconds);
});
