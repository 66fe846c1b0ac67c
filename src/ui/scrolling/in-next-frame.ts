/**
 * Measures or scrolls just before the browser paints, when it lays the page out anyway. Done at once, that would make a
 * large page lay itself out while it is still being drawn. Returns a function that calls it off, for a ref.
 */
export function inNextFrame(work: () => void): () => void {
  const frame = requestAnimationFrame(work);
  return () => cancelAnimationFrame(frame);
}
