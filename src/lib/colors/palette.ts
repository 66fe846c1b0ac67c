/** The colours that have a meaning. Components take one as their `tone`, and choose its shade for the light or the dark theme. */
export type ColorName =
  | 'blue'
  | 'green'
  | 'grey'
  | 'grey-darker'
  | 'grey-light'
  | 'indigo'
  | 'orange'
  | 'pink'
  | 'purple'
  | 'red'
  | 'red-light'
  | 'red-lighter'
  | 'red-lightest'
  | 'slate-100'
  | 'teal'
  | 'yellow-dark';

/** Returns a CSS colour that follows the theme. Use it for an SVG fill or a style, which cannot have a `tone`. */
export function paletteColor(name: ColorName): string {
  const [hue, shade = ''] = name === 'slate-100' ? ['grey', 'light'] : name.split('-');
  // A lighter shade is closer to the background, also in the dark theme.
  const strength = { light: 60, lighter: 40, lightest: 22 }[shade];

  return strength ? `color-mix(in srgb, var(--${hue}) ${strength}%, var(--surface))` : `var(--${hue})`;
}
