/** Stored times: seconds, with a fraction, since 2001-01-01 00:00 UTC. */
const REFERENCE_EPOCH_MS = 978_307_200_000;

export const ReferenceDate = {
  /** Stands for an unknown time. */
  DISTANT_PAST: -63_114_076_800,
  now,
  fromDate,
  toDate,
};

function now(): number {
  return fromDate(new Date());
}

function fromDate(date: Date): number {
  return (date.getTime() - REFERENCE_EPOCH_MS) / 1000;
}

function toDate(stored: number): Date {
  return new Date(REFERENCE_EPOCH_MS + stored * 1000);
}
