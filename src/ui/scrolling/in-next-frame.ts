/**
 * Runs work that measures or scrolls just before the browser paints, because the browser then computes the layout anyway. Done at
 * once, it would compute the layout of a large page twice. Returns a function that cancels it, as a ref needs.
 */
export function inNextFrame(work: () => void): () => void {
  const frame = requestAnimationFrame(work);
  return () => cancelAnimationFrame(frame);
}
