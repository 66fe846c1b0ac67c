/** The choices of the checksum list filter. */
export const checksumOptions = [
  { name: 'Any', value: 'any' },
  { name: 'Positive', value: 'positive' },
  { name: 'Negative', value: 'negative' },
  { name: 'None', value: 'none' },
] as const;

/** Decimal places of the proximity radii around a plan's sites. */
export const PROXIMITY_MILES_PRECISION = 2;
