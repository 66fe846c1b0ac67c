/** The input that a person expects to be in: not a button of the toolbar above it. */
export function firstControlIn(frame: Element | null | undefined): HTMLElement | null | undefined {
  return (
    frame?.querySelector<HTMLElement>('[data-control]') ??
    frame?.querySelector<HTMLElement>('input, textarea, button')
  );
}
