import type { Zone } from '@lib/dates/zone';
import type { ShiftScope } from '@records/shift-scopes/shift-scope';
import type { FormController } from '@ui/forms/form-controller';

/** The members of a form that the fields of a related record use. */
export type HostForm = Pick<FormController<object>, 'fieldOf' | 'isSubmitting' | 'waitFor'>;

export interface CriterionProps {
  form: HostForm;
  scope: ShiftScope;
  label: string;
  /** The time zone of the scope's times. */
  zone: Zone;
}
