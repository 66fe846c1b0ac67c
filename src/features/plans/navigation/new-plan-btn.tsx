import { Router } from '@core/router/router';
import { useService } from '@core/services/use-service';
import { validates } from '@core/validation/validates';
import { CustomerPicker } from '@features/record-controls/pickers/organization-pickers';
import type { Day } from '@lib/dates/day';
import { canWork } from '@lib/hauling/who-can-work';
import { NavHierarchy } from '@session/navigation/nav-hierarchy';
import { CUSTOMER } from '@session/navigation/perspectives';
import { Btn } from '@ui/buttons/btn';
import { BtnLinkTo } from '@ui/buttons/btn-link-to';
import { useToday } from '@ui/dates/use-today';
import { FormDialog } from '@ui/forms/form-dialog';
import { useForm } from '@ui/forms/use-form';
import { useFormValues } from '@ui/forms/use-form-values';
import { observer } from 'mobx-react-lite';
import { useState } from 'react';

const NEW_PLAN = `${CUSTOMER}.job-production-plans.new` as const;

interface Props {
  /** The day in view. If it is in the future, the new plan begins on it. */
  day?: Day;
  isTemplate?: boolean;
}

/** Opens the form for a new plan. On a branch's screens, it first asks for the customer, because every plan has one. */
export const NewPlanBtn = observer(function NewPlanBtn({ day, isTemplate = false }: Props) {
  const { customerId, planningTimeZoneId } = useService(NavHierarchy);
  const router = useService(Router);
  const today = useToday(planningTimeZoneId);
  const [isAsking, setAsking] = useState(false);

  const title = isTemplate ? 'New Template' : 'New Plan';
  const query = { isTemplate, startOn: day && day > today ? day : null };
  const look = { variant: 'primary', icon: 'plus', children: title } as const;

  if (customerId) return <BtnLinkTo to={NEW_PLAN} query={query} {...look} />;

  return (
    <>
      <Btn onClick={() => setAsking(true)} {...look} />
      {isAsking && (
        <CustomerDialog
          title={title}
          onChoose={(id) => router.transitionTo(NEW_PLAN, { params: { customer_id: id }, query })}
          onClose={() => setAsking(false)}
        />
      )}
    </>
  );
});

interface CustomerDialogProps {
  title: string;
  onChoose: (customerId: string | null) => void;
  onClose: () => void;
}

const CustomerDialog = observer(function CustomerDialog({ title, onChoose, onClose }: CustomerDialogProps) {
  const form = useForm({
    model: useFormValues<{ customerId: string | null }>({ customerId: null }),
    rules: () => ({ customerId: validates.presence({ description: 'Customer' }) }),
    submit: ({ customerId }) => onChoose(customerId),
  });

  return (
    <FormDialog form={form} title={title} size="sm" submitLabel="Continue" onClose={onClose}>
      <CustomerPicker {...form.field('customerId', { label: 'Customer' })} only={canWork} />
    </FormDialog>
  );
});
