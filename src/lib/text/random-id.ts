/** Returns a random id. In a view, use React's `useId`. (`crypto.randomUUID` is missing on pages without https.) */
export function randomId(): string {
  const bytes = crypto.getRandomValues(new Uint8Array(16));

  return Array.from(bytes, (byte) => byte.toString(16).padStart(2, '0')).join('');
}
