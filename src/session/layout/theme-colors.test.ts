import chroma from 'chroma-js';
import { expect, test } from 'vitest';
import { themeColors } from './theme-colors';

test.each([
  ['#ffffff', false, 'black', '#ffffff'],
  ['#ffd400', false, 'black', '#ffffff'],
  ['#101c3d', true, 'white', '#0e1013'],
  ['navy', false, 'white', '#ffffff'],
  ['not a colour', true, 'white', '#0e1013'],
])('%s (dark: %s) gives %s labels, and text that can be read on %s', (color, isDark, label, page) => {
  const colors = themeColors(color, isDark);

  expect(colors.labelTextColor).toBe(label);
  expect(chroma.contrast(colors.primaryTextColor, page)).toBeGreaterThan(4.5);
});

test('in the dark a link keeps the colour of its organization', () => {
  const link = chroma(themeColors('#1f4fd8', true).primaryTextColor);

  expect(link.get('lab.l')).toBeLessThan(70);
  expect(link.get('lch.c')).toBeGreaterThan(30);
});

test('the accent steps away from a very dark colour, and into any other', () => {
  const lightening = (color: string) =>
    chroma(themeColors(color, false).accentColor).get('lab.l') - chroma(color).get('lab.l');

  expect(lightening('#202020')).toBeCloseTo(18, 0);
  expect(lightening('#a0a0a0')).toBeCloseTo(-18, 0);
});
