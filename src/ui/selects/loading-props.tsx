import type { Loadable } from '@core/tasks/loadable';
import type { ReactNode } from 'react';
import type { SelectLook } from './select';

/**
 * Returns props for a select whose options load. If the load fails, the error shows in place of the hint, and opening the select
 * tries again. Spread them after the field's own props, hint and text for no options.
 */
export function loadingProps({
  isLoading,
  errors,
  retry,
}: Pick<Loadable<unknown>, 'isLoading' | 'errors' | 'retry'>): SelectLook & { hint?: ReactNode } {
  const [failure] = errors;
  if (!failure) return { isLoading };

  const emptyText = `Could not load the choices: ${failure.detail}`;

  const hint = (
    <span className="text-danger-ink">
      {emptyText}{' '}
      <button type="button" className="link font-medium" onClick={retry}>
        Try again
      </button>
    </span>
  );

  return { emptyText, hint, onOpen: retry };
}
