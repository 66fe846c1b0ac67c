/** The colours that carry a meaning. The kit takes each as a `tone`, and gives it its light and dark values. */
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

/** A CSS colour that follows the theme, for an SVG fill or a style where no `tone` can be set. */
export function paletteColor(name: ColorName): string {
  const [hue, shade = ''] = name === 'slate-100' ? ['grey', 'light'] : name.split('-');
  // Lighter means nearer to the background, in the dark too.
  const strength = { light: 60, lighter: 40, lightest: 22 }[shade];

  return strength ? `color-mix(in srgb, var(--${hue}) ${strength}%, var(--surface))` : `var(--${hue})`;
}
