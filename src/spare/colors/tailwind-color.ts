import type { Configuration } from '@platform/configuration/configuration';

/** A colour that the deployment defines. For the theme's own, see `paletteColor`. */
export function tailwindColor(
  { tailwindColors }: Configuration,
  name: string,
  shade = 'DEFAULT',
): string | undefined {
  const color = tailwindColors?.[name];
  return typeof color === 'string' ? color : color?.[shade];
}
