import { useService } from '@core/services/use-service';
import type { Choice } from '@features/shifts/assigning/choice';
import { ChoiceFields } from '@features/shifts/assigning/choice-fields';
import type { Shift } from '@features/shifts/frame/shift';
import { SessionUser } from '@session/user/session-user';
import { Form } from '@ui/forms/form';
import { useForm } from '@ui/forms/use-form';
import { observer } from 'mobx-react-lite';
import type { ReactNode } from 'react';
import { ShiftEditPage } from './shift-edit-page';
import { useToShift } from './use-to-shift';
import { whyNotAssignable } from './why-not-assignable';

type Kind = 'driver' | 'trailer';

export function ChoicePage({ kind, children }: { kind: Kind; children: (shift: Shift) => ReactNode }) {
  const user = useService(SessionUser);

  return (
    <ShiftEditPage
      title={kind === 'driver' ? 'Choose Driver' : 'Choose Trailer'}
      icon={kind}
      whyNot={(shift) => whyNotAssignable(shift, user)}
    >
      {children}
    </ShiftEditPage>
  );
}

export const ChoiceForm = observer(function ChoiceForm({
  kind,
  choice,
}: {
  kind: Kind;
  choice: Choice<object>;
}) {
  const { toShift, toReloadedShift } = useToShift();
  const form = useForm({
    model: choice,
    beforeValidate: () => choice.confirm(),
    afterSubmit: toReloadedShift,
  });

  return (
    <Form form={form} onCancel={toShift}>
      <ChoiceFields kind={kind} choice={choice} className="max-h-[55dvh] overflow-y-auto" />
    </Form>
  );
});
