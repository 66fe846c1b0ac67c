import { useNavigate } from '@core/router/use-route';
import type { Membership } from '@records/memberships/membership';
import { Form } from '@ui/forms/form';
import { useForm } from '@ui/forms/use-form';
import { observer } from 'mobx-react-lite';
import { MembershipFields } from './membership-fields';

export const EditMembershipForm = observer(function EditMembershipForm({
  membership,
}: {
  membership: Membership;
}) {
  const navigate = useNavigate();

  const form = useForm<Membership>({
    model: membership,
    afterSubmit: () => navigate('~memberships.show'),
  });

  return (
    <Form form={form} submitLabel="Save" onCancel={() => navigate('~memberships.show')}>
      <MembershipFields form={form} />
    </Form>
  );
});
