/** Tells things on a page apart; it is no secret. In a view, prefer React's `useId`. */
export function randomId(): string {
  return Math.random().toString(36).slice(2) + Date.now().toString(36);
}
