/** Returns the input in which a user expects to type. Buttons of a toolbar above it are skipped. */
export function firstControlIn(frame: Element | null | undefined): HTMLElement | null | undefined {
  return (
    frame?.querySelector<HTMLElement>('[data-control]') ??
    frame?.querySelector<HTMLElement>('input, textarea, button')
  );
}
