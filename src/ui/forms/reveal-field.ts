import { withoutIdSuffix } from './field-label';

/** Scrolls to a field of a form and puts the cursor in it. Answers whether the form shows that field. */
export function revealField(form: Element | null, attribute: string): boolean {
  const fields = form?.querySelectorAll<HTMLElement>('[data-field]') ?? [];
  const field = [...fields].find(
    ({ dataset }) => withoutIdSuffix(dataset.field ?? '') === withoutIdSuffix(attribute),
  );

  field?.querySelector<HTMLElement>('input, textarea, button')?.focus({ preventScroll: true });
  field?.scrollIntoView({ block: 'nearest' });

  return !!field;
}
