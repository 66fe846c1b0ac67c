import type { App } from '@core/services/app';
import type { RecordOf } from '@core/store/record-types';
import type { Flow } from '@core/tasks/run';
import { QueryAll } from '@data/loading/query-all';
import { canWork } from '@lib/hauling/who-can-work';
import { groupToMap } from '@lib/lists/group-by';
import { sortBy } from '@lib/lists/sort-by';
import { compact, type Maybe } from '@lib/values/presence';

export type OwnKind = 'trailer' | 'tractor' | 'equipment' | 'user';

/** A vehicle, machine or person of the branch. */
export interface OwnResource {
  kind: OwnKind;
  id: string;
  label: string;
  truckerIds: readonly string[];
  /** The name of the company that owns it. */
  owner: string;
}

interface Named {
  number?: Maybe<string>;
  name?: Maybe<string>;
  nickname?: Maybe<string>;
}

export const displayText = ({ number, name, nickname }: Named): string => number || name || nickname || '';

interface TruckersVehicle {
  id: string;
  trucker: RecordOf<'trucker'> | null;
}

const ofTrucker = (kind: OwnKind, record: TruckersVehicle & Named): OwnResource => ({
  kind,
  id: record.id,
  label: displayText(record),
  truckerIds: record.trucker ? [record.trucker.id] : [],
  owner: record.trucker?.companyName ?? '',
});

type Load = (queryAll: QueryAll, broker: string) => Flow<OwnResource[]>;

const LOADS: Record<OwnKind, Load> = {
  *trailer(queryAll, broker) {
    const trailers = yield* queryAll.perform('trailer', { filter: { broker }, include: 'trucker' });
    return trailers.filter(canWork).map((trailer) => ofTrucker('trailer', trailer));
  },

  *tractor(queryAll, broker) {
    const tractors = yield* queryAll.perform('tractor', { filter: { broker }, include: 'trucker' });
    return tractors.filter(canWork).map((tractor) => ofTrucker('tractor', tractor));
  },

  *equipment(queryAll, broker) {
    const pieces = yield* queryAll.perform('equipment', { filter: { broker }, include: 'organization' });

    return pieces.filter(canWork).map(({ id, nickname, organization }) => ({
      kind: 'equipment',
      id,
      label: displayText({ nickname }),
      truckerIds: organization?.isA('trucker') ? [organization.id] : [],
      owner: organization?.companyName ?? '',
    }));
  },

  /** Loads the people of the branch's truckers. */
  *user(queryAll, broker) {
    const memberships = yield* queryAll.perform('trucker-membership', {
      filter: { broker },
      include: 'organization,user',
    });

    return [...groupToMap(memberships, ({ user }) => user)].flatMap(([user, own]) =>
      user
        ? {
            kind: 'user' as const,
            id: user.id,
            label: displayText({ name: user.name }),
            truckerIds: compact(own.map(({ organizationId }) => organizationId)),
            owner: compact(own.map(({ organization }) => organization?.companyName)).join(', '),
          }
        : [],
    );
  },
};

/**
 * Returns what the user can match, sorted by label. Vehicles out of service are left out, because a new truck often gets the number of
 * the one that it replaces.
 */
export function* loadOwnResources({ app }: { app: App }, kind: OwnKind, broker: string): Flow<OwnResource[]> {
  return sortBy(yield* LOADS[kind](app.use(QueryAll), broker), 'label');
}
