import { isGone } from '@core/errors/server-error';
import type { Behaviour } from '@core/router/behaviour';
import type { Route } from '@core/router/route';
import type { RouteMember } from '@core/router/route-member';
import type { RouteName } from '@core/router/route-name';
import type { RecordName, RecordOf } from '@core/store/record-types';
import type { Flow, Work } from '@core/tasks/run';
import { task } from '@core/tasks/task';
import { resolved, settled, waitUntil } from '@core/tasks/waits';
import { FlashMessages } from '@platform/flash/flash-messages';
import { when } from 'mobx';
import { BaseModel } from '../records/base-model';
import type { Query } from '../server/query';
import { Store } from '../store/store';
import { ModelTask } from './model-task';

/** The class of a route that shows one record, and encloses the route that names it. */
export type ShowRoute<Item> = abstract new (...args: never[]) => Route & { modelTask: ModelTask<Item> };

type Check<Item> = (record: Item) => Work<boolean>;

export function requireDeletable(Show: ShowRoute<BaseModel & { canDelete?: boolean | null }>): Behaviour {
  return recordGuard(Show, 'deleted', (record) => resolved(Boolean(record.canDelete)));
}

/** Goes by the record's `isEditable`, unless `resolveEditability` knows better. */
export function requireEditable(Show: ShowRoute<BaseModel & { isEditable?: boolean | null }>): Behaviour;
export function requireEditable<Item extends BaseModel>(
  Show: ShowRoute<Item>,
  resolveEditability: Check<Item>,
): Behaviour;
export function requireEditable<Item extends BaseModel & { isEditable?: boolean | null }>(
  Show: ShowRoute<Item>,
  resolveEditability: Check<Item> = (record) => resolved(Boolean(record.isEditable)),
): Behaviour {
  return recordGuard(Show, 'edited', resolveEditability);
}

/** Runs beside the load, and never holds the transition. */
function recordGuard<Item extends BaseModel>(
  Show: ShowRoute<Item>,
  deed: string,
  isAllowed: Check<Item>,
): Behaviour {
  function* guard(route: Route): Flow {
    const show = route.enclosing(Show);

    // A load that failed is the show route's to tell of.
    const outcome = yield* settled(show.modelTask.wait());
    if (outcome.state !== 'succeeded' || (yield* isAllowed(outcome.value))) return;
    yield* waitUntil(() => route.isWanted);

    route.use(FlashMessages).warning(`${spoken(outcome.value.recordSchema.resource)} cannot be ${deed}.`);
    route.replaceWith(show.routeName);
  }

  return { beforeModel: (route) => task(route, guard).start(route) };
}

/**
 * Drops the unsaved changes of the route's record, or of the one given, when the user leaves:
 * for another screen, or for the same screen of another record.
 */
export function rollbackOnDeactivate(recordOf?: () => BaseModel | null | undefined): Behaviour {
  /** The route's ids while it is showing. */
  let shownIds: string | undefined;
  const shownRecords = new Set<BaseModel>();

  function current({ modelTask }: Route): BaseModel | undefined {
    const record: unknown = recordOf ? recordOf() : modelTask instanceof ModelTask && modelTask.value;
    return record instanceof BaseModel ? record : undefined;
  }

  function remember(route: Route): void {
    const record = current(route);
    if (record) shownRecords.add(record);
  }

  function rollBackShown(route: Route): void {
    for (const record of shownRecords) {
      // A save that is under way is what the user asked for. What it leaves unsaved goes when it has ended,
      // unless the user is back at that form by then.
      if (!record.isSaving) rollBack(record);
      else {
        when(
          () => !record.isSaving,
          () => (shownIds === undefined || current(route) !== record) && rollBack(record),
        );
      }
    }
  }

  return {
    // By the time that other ids have arrived, the route has begun to load their record.
    willTransition: remember,

    setup(route) {
      const ids = JSON.stringify(route.params);
      if (shownIds !== undefined && shownIds !== ids) rollBackShown(route);
      shownRecords.clear();
      shownIds = ids;
    },

    deactivate(route) {
      shownIds = undefined;
      remember(route);
      rollBackShown(route);
      shownRecords.clear();
    },
  };
}

function rollBack(record: BaseModel): void {
  if (!record.isDestroyed && record.hasDirtyAttributesOrRelationships) record.rollback();
}

interface FindOptions<Name> {
  type: Name;
  id: string;
  query?: Query;
  /** By default the route above. */
  listing?: RouteName;
  /** Shown beside the list. Null says nothing. */
  message?: string | null;
  /** Which failures mean that there is nothing to show here: by default, that the record does not exist. */
  isLost?: (failure: unknown) => boolean;
}

/**
 * For a show route's load. When the record is gone, the user is told and taken back to the list.
 * Any other failure is the screen's, with its retry.
 */
export function* findRecordOrRedirect<Name extends RecordName>(
  route: RouteMember,
  { type, id, query, listing, message, isLost = isGone }: FindOptions<Name>,
): Flow<RecordOf<Name>> {
  try {
    return yield* route.use(Store).find(type, id, { ...query, reload: true });
  } catch (failure) {
    if (isLost(failure)) {
      const name = spoken(type.slice(type.lastIndexOf('.') + 1));
      const text = message === undefined ? `${name} (# ${id}) is not found.` : message;

      yield* waitUntil(() => route.isWanted);
      if (text) route.use(FlashMessages).warning(text);
      route.replaceWith(listing ?? (route.routeName.replace(/\.show(\.index)?$/, '') as RouteName));
    }

    throw failure;
  }
}

function spoken(resource: string): string {
  return resource.replaceAll('-', ' ');
}
