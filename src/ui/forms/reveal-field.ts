import { firstControlIn } from '@ui/inputs/first-control';
import { withoutIdSuffix } from './field-label';

export function fieldIn(form: Element | null, attribute: string): HTMLElement | undefined {
  const fields = form?.querySelectorAll<HTMLElement>('[data-field]') ?? [];

  return [...fields].find(
    ({ dataset }) => withoutIdSuffix(dataset.field ?? '') === withoutIdSuffix(attribute),
  );
}

/** Scrolls to a field of a form and puts the cursor in it. Returns whether the form shows that field. */
export function revealField(form: Element | null, attribute: string): boolean {
  const field = fieldIn(form, attribute);

  firstControlIn(field)?.focus({ preventScroll: true });
  field?.scrollIntoView({ block: 'nearest' });

  return !!field;
}
