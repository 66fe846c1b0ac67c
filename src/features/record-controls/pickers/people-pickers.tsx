import { useService } from '@core/services/use-service';
import { joinLoadables, mapLoadable } from '@core/tasks/loadable';
import { QueryAll } from '@data/loading/query-all';
import { Store } from '@data/store/store';
import { canWork } from '@lib/hauling/who-can-work';
import { sortBy } from '@lib/lists/sort-by';
import { capitalize } from '@lib/text/casing';
import type { Maybe } from '@lib/values/presence';
import { kinds, type MembershipKind } from '@records/memberships/membership';
import { DeveloperOptions } from '@records/option-lists/developer-options';
import { DriverOptions } from '@records/option-lists/driver-options';
import { type OrganizationKey, UserLoader } from '@records/option-lists/user-loader';
import { contactMethods, type ContactMethod } from '@records/users/contact-methods';
import type { ClearableProps } from '@ui/inputs/input-props';
import { Select, type SelectLook } from '@ui/selects/select';
import { observer } from 'mobx-react-lite';
import { type PickerProps, RecordPicker } from './record-picker';

/** Chooses any user. It lists the users that are loaded, and those that the server finds for a typed name. */
export const UserPicker = observer(function UserPicker(props: PickerProps<'user'>) {
  const queryAll = useService(QueryAll);
  const held = useService(Store)
    .peekAll('user')
    .filter((user) => !user.isNew && user.name);

  return (
    <RecordPicker
      {...props}
      model="user"
      from={sortBy(held, 'name')}
      labelOf="name"
      search={{
        query: (text) => queryAll.perform('user', { filter: { name: text.toLowerCase() } }),
        pause: 1000,
      }}
    />
  );
});

/** Chooses people of one or several organizations. With `kind`, only their managers or their operations staff are offered. */
export const MemberPicker = observer(function MemberPicker(
  props: PickerProps<'user'> & {
    organization: OrganizationKey | readonly OrganizationKey[];
    kind?: MembershipKind;
  },
) {
  const { organization, kind } = props;
  const loader = useService(UserLoader);
  const organizations = [organization].flat();

  const members = mapLoadable(
    joinLoadables(organizations.map((each) => loader.forOrganization(each))),
    (users) => {
      const memberships = organizations.flatMap((each) => loader.membershipsOf(each));
      const userIds = new Set(
        memberships.filter((each) => !kind || each.kind === kind).map(({ userId }) => userId),
      );

      return sortBy(
        users.filter(({ id }) => userIds.has(id)),
        'name',
      );
    },
  );

  return <RecordPicker loadsWhenOpened {...props} model="user" from={members} labelOf="name" />;
});

export const DriverPicker = observer(function DriverPicker(
  props: PickerProps<'driver-options-service.driver'> & { truckerId: Maybe<string> },
) {
  const options = useService(DriverOptions);
  const { truckerId } = props;

  return (
    <RecordPicker
      {...props}
      model="driver-options-service.driver"
      from={options.forTrucker(truckerId)}
      labelOf="name"
      search={truckerId ? { query: (text) => options.search(text, truckerId), pause: 300 } : undefined}
    />
  );
});

export const CertifiedWeigherPicker = observer(function CertifiedWeigherPicker(
  props: PickerProps<'developer-certified-weigher'> & { developerId: Maybe<string> },
) {
  const options = useService(DeveloperOptions);

  return (
    <RecordPicker
      only={canWork}
      {...props}
      model="developer-certified-weigher"
      from={options.certifiedWeighersOf(props.developerId)}
      labelOf="displayName"
    />
  );
});

export function MembershipKindSelect(props: ClearableProps<MembershipKind>) {
  return (
    <Select<MembershipKind>
      {...props}
      options={kinds.map(({ value }) => ({ value, label: capitalize(value) }))}
    />
  );
}

export function ContactMethodSelect(props: ClearableProps<ContactMethod> & Pick<SelectLook, 'blankLabel'>) {
  return <Select<ContactMethod> {...props} options={contactMethods} />;
}
