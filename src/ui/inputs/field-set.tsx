import { cn } from '@ui/theme/cn';
import type { ReactNode } from 'react';
import { Field } from './field';
import type { FieldProps } from './input-props';

/** Shows several controls side by side under one label. Their own labels are hidden. */
export function FieldSet({
  children,
  layoutClassName,
  ...field
}: FieldProps & { children: ReactNode; layoutClassName?: string }) {
  return (
    <Field {...field}>
      {(control) => (
        <fieldset
          disabled={control.disabled}
          aria-labelledby={control['aria-labelledby']}
          aria-describedby={control['aria-describedby']}
          className={cn('flex min-w-0 flex-wrap items-start gap-2', layoutClassName)}
        >
          {children}
        </fieldset>
      )}
    </Field>
  );
}
