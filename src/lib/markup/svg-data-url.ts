/** Returns an address for an `img`. In an image, an SVG cannot run scripts or load anything. */
export function svgDataUrl(svg: string): string {
  return `data:image/svg+xml;charset=utf-8,${encodeURIComponent(svg)}`;
}
