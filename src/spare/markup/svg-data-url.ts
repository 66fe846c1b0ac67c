import { escapeHtml } from '@lib/markup/escape-html';
import { svgDataUrl } from '@lib/markup/svg-data-url';

/** Returns a red map marker with a label. The centre of the circle marks the place. */
export function circleMarkerIcon(label: string | number, size = 32) {
  const half = size / 2;
  const svg =
    `<svg xmlns="http://www.w3.org/2000/svg" width="${size}" height="${size}">` +
    `<circle cx="${half}" cy="${half}" r="${half}" fill="#FF0000" stroke="#FFFFFF" stroke-width="1.5"/>` +
    `<text x="${half}" y="${0.67 * size}" font-family="-apple-system, Helvetica Neue, Helvetica, sans-serif" ` +
    `font-size="${half}" font-weight="600" text-anchor="middle" fill="#FFFFFF">${escapeHtml(String(label))}</text>` +
    `</svg>`;

  return { url: svgDataUrl(svg), size: { width: size, height: size }, anchor: { x: half, y: half } };
}
