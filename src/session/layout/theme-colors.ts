// Import only the parts of the library that are used here, because every start of the client loads them.
import 'chroma-js/src/io/named/index.js';
import 'chroma-js/src/ops/luminance.js';
import chroma, { type Color } from 'chroma-js/light';

const FALLBACK_PRIMARY_COLOR = '#2f55d4';
const FALLBACK_DARK_COLOR = '#4c6ae0';
const HEX_WHITE_COLOR = '#ffffff';
const HEX_DARK_MODE_BG = '#0e1013';
const MIN_READABLE_CONTRAST = 4.5;
const VERY_DARK = 0.2;

export interface ThemeColors {
  primaryColor: string;
  /** The colour of text on the primary colour. */
  labelTextColor: 'black' | 'white';
  /** The primary colour, made readable as text on the page. */
  primaryTextColor: string;
  accentColor: string;
}

/** Returns the frame's colours for an organization. If its own colour is missing or unreadable, the product's colour is used. */
export function themeColors(organizationColor: string | null | undefined, isDarkMode: boolean): ThemeColors {
  const fallback = isDarkMode ? FALLBACK_DARK_COLOR : FALLBACK_PRIMARY_COLOR;
  const primary = chroma(organizationColor && chroma.valid(organizationColor) ? organizationColor : fallback);

  const background = isDarkMode ? HEX_DARK_MODE_BG : HEX_WHITE_COLOR;

  // Takes the first shade that can be read. Three steps turn a blue nearly white, and a link must still look like one.
  const shades = [0, 1, 2, 3].map((steps) => (isDarkMode ? primary.brighten(steps) : primary.darken(steps)));
  const readable = shades.find((shade) => isReadable(shade, background)) ?? primary;

  return {
    primaryColor: primary.hex(),
    labelTextColor: isReadable(primary, HEX_WHITE_COLOR) ? 'white' : 'black',
    primaryTextColor: readable.hex(),
    accentColor: (intensityOf(primary) < VERY_DARK ? primary.brighten() : primary.darken()).hex(),
  };
}

function isReadable(color: Color, background: string): boolean {
  const [darker = 0, lighter = 0] = [color.luminance(), chroma(background).luminance()].toSorted(
    (a, b) => a - b,
  );
  return (lighter + 0.05) / (darker + 0.05) >= MIN_READABLE_CONTRAST;
}

function intensityOf(color: Color): number {
  const [red, green, blue] = color.rgb();
  return (red + green + blue) / 3 / 255;
}
