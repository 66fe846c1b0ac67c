/** A ref that moves its element to the left by a quarter of its width, for a panel that opens below a button. It must be positioned. */
export function shiftLeft(element: HTMLElement | null): void {
  if (element) element.style.left = `${-element.offsetWidth / 4}px`;
}
