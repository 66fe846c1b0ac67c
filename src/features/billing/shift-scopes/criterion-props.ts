import type { Zone } from '@lib/dates/zone';
import type { ShiftScope } from '@records/shift-scopes/shift-scope';
import type { FormController } from '@ui/forms/form-controller';

/** As much of a form as the fields of a related record need. */
export type HostForm = Pick<FormController<object>, 'fieldOf' | 'isSubmitting' | 'waitFor'>;

export interface CriterionProps {
  form: HostForm;
  scope: ShiftScope;
  label: string;
  /** In which the scope's times are read. */
  zone: Zone;
}
