import { useService } from '@core/services/use-service';
import type { RecordOf } from '@core/store/record-types';
import { all } from '@core/tasks/waits';
import { useComputedTask } from '@core/views/use-computed-task';
import { QueryAll } from '@data/loading/query-all';
import { ContactMethodSelect } from '@features/record-controls/pickers/people-pickers';
import { formatKey } from '@lib/labels/key-labels';
import { sortBy } from '@lib/lists/sort-by';
import { uniqBy } from '@lib/lists/uniq';
import { compact } from '@lib/values/presence';
import type { ContactMethod } from '@records/users/contact-methods';
import { NavHierarchy } from '@session/navigation/nav-hierarchy';
import { useAutosaveField } from '@ui/inline-editors/use-autosave-field';
import { idOptions } from '@ui/selects/option';
import { Select } from '@ui/selects/select';
import { useWhenOpened } from '@ui/selects/use-when-opened';
import { observer } from 'mobx-react-lite';
import { LinkList } from './link-list';
import { useProjectLinks } from './use-project-links';

const QUERY = { include: 'project,user' };

/** Lists the people who get messages about a project. The user can add members of the branch and administrators. */
export const ProjectSubscribers = observer(function ProjectSubscribers({ projectId }: { projectId: string }) {
  const queryAll = useService(QueryAll);
  const { branchId } = useService(NavHierarchy);

  const {
    load,
    links: subscriptions,
    adderProps,
  } = useProjectLinks('project-subscription', projectId, QUERY, (userId) => ({ projectId, userId }));
  const people = useComputedTask(branchId, function* (organization) {
    if (!organization) return [];

    const { memberships, admins } = yield* all({
      memberships: queryAll.perform('broker-membership', { filter: { organization }, include: 'user' }),
      admins: queryAll.perform('user', { filter: { 'is-admin': true } }),
    });
    return uniqBy([...compact(memberships.map(({ user }) => user)), ...admins], 'id');
  });

  const { choices, loading } = useWhenOpened(people);
  const offered = choices.filter(({ id }) => subscriptions.every(({ userId }) => userId !== id));

  return (
    <LinkList
      title="Subscribers"
      hidesTitle
      icon="users"
      about="Subscribers are told what happens on the project."
      from={load}
      links={sortBy(subscriptions, ({ user }) => user?.name)}
      nameOf={({ user }) => user?.name ?? 'Unnamed user'}
      isRemovable={() => true}
      setting={(subscription) => <ContactMethodField subscription={subscription} />}
      adder={
        <Select<string>
          {...adderProps}
          label="Add a subscriber"
          blankLabel="Add a subscriber"
          {...loading}
          options={idOptions(sortBy(offered, 'name'), 'name')}
        />
      }
    />
  );
});

const ContactMethodField = observer(function ContactMethodField({
  subscription,
}: {
  subscription: RecordOf<'project-subscription'>;
}) {
  const { value, ...field } = useAutosaveField(subscription, 'contactMethod', { label: 'Told by' });

  return (
    <ContactMethodSelect
      {...field}
      value={value as ContactMethod | null}
      isClearable
      size="sm"
      className="relative max-w-56"
      blankLabel={formatKey(subscription.calculatedContactMethod) || 'As the user prefers'}
    />
  );
});
