export const HUES = [
  'grey',
  'blue',
  'green',
  'yellow',
  'orange',
  'red',
  'pink',
  'purple',
  'indigo',
  'teal',
] as const;

type Hue = (typeof HUES)[number];

/** A colour with a meaning. Set it as `data-tone`, then style with `bg-tone-soft`, `text-tone-ink` and the like. */
export type Tone =
  | 'accent'
  | 'slate-100'
  | Hue
  | `${Hue}-${'lightest' | 'lighter' | 'light' | 'dark' | 'darker'}`;
