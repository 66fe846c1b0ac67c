import { assign } from '@core/reactive/assign';
import { useApp, useService } from '@core/services/use-service';
import { validates } from '@core/validation/validates';
import { useComputedTask } from '@core/views/use-computed-task';
import { saveValues } from '@data/persistence/save-values';
import { Store } from '@data/store/store';
import { membershipChanged } from '@features/people/memberships/membership-changed';
import { MembershipRow } from '@features/people/memberships/membership-row';
import { isVisibleTo, loadUserMemberships } from '@features/people/memberships/user-memberships';
import {
  BranchPicker,
  CustomerPicker,
  TruckerPicker,
} from '@features/record-controls/pickers/organization-pickers';
import { MembershipKindSelect } from '@features/record-controls/pickers/people-pickers';
import { sortBy } from '@lib/lists/sort-by';
import type { Maybe } from '@lib/values/presence';
import type { Membership, MembershipKind } from '@records/memberships/membership';
import { NavHierarchy } from '@session/navigation/nav-hierarchy';
import { SessionUser } from '@session/user/session-user';
import { Btn } from '@ui/buttons/btn';
import { FormDialog } from '@ui/forms/form-dialog';
import { useForm } from '@ui/forms/use-form';
import { useFormValues } from '@ui/forms/use-form-values';
import { SegmentedInput } from '@ui/inputs/segmented-input';
import { TextInput } from '@ui/inputs/text-input';
import { LoadedList } from '@ui/lists/loaded-list';
import { observer } from 'mobx-react-lite';
import { useState } from 'react';
import type { PanelProps } from './side-panel';

/** The organizations of a user, who can be added to another one here. */
export const UserMemberships = observer(function UserMemberships({ id, onClearText }: PanelProps) {
  const app = useApp();
  const sessionUser = useService(SessionUser);
  const [isAdding, setAdding] = useState(false);
  const memberships = useComputedTask(id, (userId) => loadUserMemberships(app, userId));

  return (
    <>
      <LoadedList
        aria-label="Memberships"
        size="sm"
        from={memberships}
        items={sortBy(
          memberships.value?.filter((membership) => isVisibleTo(sessionUser, membership)),
          'organizationModelName',
          ({ organization }) => organization?.companyName,
        )}
        empty={{ title: 'No memberships', isCompact: true }}
      >
        {(membership) => <MembershipRow membership={membership} />}
      </LoadedList>
      {memberships.value && (
        <Btn size="sm" icon="plus" onClick={() => setAdding(true)}>
          New Membership
        </Btn>
      )}
      {isAdding && (
        <NewMembershipDialog
          userId={id}
          held={memberships.value ?? []}
          onClose={() => setAdding(false)}
          onSaved={() => {
            memberships.retry();
            onClearText();
          }}
        />
      )}
    </>
  );
});

const ORGANIZATION_TYPES = [
  { value: 'broker', label: 'Branch' },
  { value: 'customer', label: 'Customer' },
  { value: 'trucker', label: 'Trucker' },
] as const;

interface MembershipValues {
  type: (typeof ORGANIZATION_TYPES)[number]['value'];
  branchId: Maybe<string>;
  /** The customer or the trucker. */
  companyId: Maybe<string>;
  kind: MembershipKind;
  title: string;
}

interface DialogProps {
  userId: string;
  held: readonly Membership[];
  onClose: () => void;
  onSaved: () => void;
}

const NewMembershipDialog = observer(function NewMembershipDialog({
  userId,
  held,
  onClose,
  onSaved,
}: DialogProps) {
  const store = useService(Store);
  const { isAdmin, membershipOptions } = useService(SessionUser);
  const { branchId } = useService(NavHierarchy);

  const values = useFormValues<MembershipValues>({
    type: 'customer',
    branchId,
    companyId: null,
    kind: 'operations',
    title: '',
  });
  const organizationId = values.type === 'broker' ? values.branchId : values.companyId;
  const isHeld = held.some(
    (each) => each.organizationModelName === values.type && each.organizationId === organizationId,
  );

  const form = useForm({
    model: values,
    isNew: true,
    rules: () => ({
      branchId: [
        validates.presence(),
        // The page of a branch's users admits only these people, too.
        validates.inline(
          () =>
            values.type !== 'broker' ||
            isAdmin ||
            membershipOptions.standingIn('broker', values.branchId)?.kind === 'manager' ||
            'Only a manager of the branch can add somebody to it.',
        ),
      ],
      companyId: values.type !== 'broker' && validates.presence(),
      type: validates.inline(() => !isHeld || 'This user already has a membership with this organization.'),
    }),
    submit: ({ type, kind, title }) =>
      saveValues(store.create(`${type}-membership`), {
        userId,
        organizationId,
        organizationModelName: type,
        kind,
        title,
      }),
    afterSubmit(_, saved) {
      membershipChanged(saved);
      onSaved();
      onClose();
    },
  });

  const company = { ...form.field('companyId'), branchId: values.branchId };

  return (
    <FormDialog form={form} title="New Membership" onClose={onClose}>
      <SegmentedInput
        {...form.field('type', { label: 'Member of a' })}
        options={ORGANIZATION_TYPES}
        onChange={(type) => assign(values, { type, companyId: null })}
      />
      <BranchPicker
        {...form.field('branchId', { label: 'Branch' })}
        only={({ id }) => isAdmin || membershipOptions.isMemberOfBroker(id)}
        onChange={(id: string | null) => assign(values, { branchId: id, companyId: null })}
        picksOnlyOption
      />
      {values.type === 'customer' && <CustomerPicker {...company} label="Customer" />}
      {values.type === 'trucker' && <TruckerPicker {...company} label="Trucker" />}
      <MembershipKindSelect {...form.field('kind')} />
      <TextInput {...form.field('title')} />
    </FormDialog>
  );
});
