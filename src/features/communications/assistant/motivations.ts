import type { Tone } from '@ui/theme/tone';

/** The reasons for which people ask. */
export const MOTIVATIONS = {
  'how-to': 'blue',
  'find-information': 'teal',
  'report-a-problem': 'red',
  'suggest-a-feature': 'purple',
  other: 'grey',
} as const satisfies Record<string, Tone>;
