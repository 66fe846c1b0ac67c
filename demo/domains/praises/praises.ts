import type { Row } from '@demo/database/row';
import type { Context } from '@demo/engine/context';
import { resource } from '@demo/engine/resource';
import { placeInSequence } from '@demo/engine/sequence';
import { membersOf } from '../people/members';

const createdOn = (praise: Row) => praise.db.calendar.dayOf(praise.text('created-at'));
const isOwn = (praise: Row, { user }: Context) => user.flag('is-admin') || praise.one('given-by') === user;

export const praises = resource('public-praises', {
  filters: {
    'created-on-min': (praise, { text }) => createdOn(praise) >= text,
    'created-on-max': (praise, { text }) => createdOn(praise) <= text,
  },
  meta: { current_user_can_update: isOwn, current_user_can_destroy: isOwn },
  required: ['description', 'organization', 'given-by'],
  dependents: ['public-praise-reactions'],
});

export const praiseRights = resource('organizations', {
  meta: {
    current_user_can_create_public_praises: (organization, { user }) =>
      user.flag('is-admin') || membersOf(organization).includes(user),
    public_praise_received_by_options: (organization) =>
      membersOf(organization).map((user) => ({ user_id: user.id, user_name: user.text('name') })),
  },
});

export const cultureValues = resource('culture-values', {
  required: ['name', 'organization'],
  onCreate: placeValue,
  onUpdate: placeValue,
});

/** Moves the value to its `sequence-position`, or a new one to the end. Then numbers the organization's values from 0. */
export function placeValue(value: Row): void {
  const others = value.db
    .where('culture-values', { organization: value.one('organization') })
    .filter((other) => other !== value)
    .toSorted((one, other) => one.number('sequence-index') - other.number('sequence-index'));
  const index = value.get('sequence-index');

  placeInSequence(value, others, typeof index === 'number' ? index : undefined);
}
