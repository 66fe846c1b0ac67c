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

/** The route of a record's page. The route that has one of these behaviours must lie beneath it. */
export type ShowRoute<Item> = abstract new (...args: never[]) => Route & { modelTask: ModelTask<Item> };

type Check<Item> = (record: Item) => Work<boolean>;

/** Sends the user back to the record's page if its `canDelete` is not true. */
export function requireDeletable(Show: ShowRoute<BaseModel & { canDelete?: boolean | null }>): Behaviour {
  return recordGuard(Show, 'deleted', (record) => resolved(Boolean(record.canDelete)));
}

/** Sends the user back to the record's page if it may not be edited. By default, its `isEditable` decides. */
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

/** The screen opens at once. The check follows when the record has loaded. */
function recordGuard<Item extends BaseModel>(
  Show: ShowRoute<Item>,
  action: 'deleted' | 'edited',
  isAllowed: Check<Item>,
): Behaviour {
  function* guard(route: Route): Flow {
    const show = route.enclosing(Show);

    // If the load failed, the record's page reports it.
    const outcome = yield* settled(show.modelTask.wait());
    if (outcome.state !== 'succeeded' || (yield* isAllowed(outcome.value))) return;
    yield* waitUntil(() => route.isWanted);

    route
      .use(FlashMessages)
      .warning(`${readableName(outcome.value.recordSchema.resource)} cannot be ${action}.`);
    route.replaceWith(show.routeName);
  }

  return { beforeModel: (route) => task(route, guard).start(route) };
}

/**
 * Drops the record's unsaved edits when the user opens another screen, or the same screen of another record. The record is the
 * one that the route has loaded, unless `recordOf` returns another.
 */
export function rollbackOnDeactivate(recordOf?: () => BaseModel | null | undefined): Behaviour {
  let openIds: string | undefined;
  /** The records that this screen has shown since it opened. */
  const recordsToRollBack = new Set<BaseModel>();

  function currentRecord({ modelTask }: Route): BaseModel | undefined {
    const record: unknown = recordOf ? recordOf() : modelTask instanceof ModelTask && modelTask.value;
    return record instanceof BaseModel ? record : undefined;
  }

  function remember(route: Route): void {
    const record = currentRecord(route);
    if (record) recordsToRollBack.add(record);
  }

  function rollBackEdits(route: Route): void {
    for (const record of recordsToRollBack) {
      // Let a running save finish first. Then drop the edits that it did not save, unless the user has opened the form again.
      if (!record.isSaving) rollBack(record);
      else {
        when(
          () => !record.isSaving,
          () => (openIds === undefined || currentRecord(route) !== record) && rollBack(record),
        );
      }
    }
  }

  return {
    // `setup` would be too late: by then the route is loading the next record.
    willTransition: remember,

    setup(route) {
      const ids = JSON.stringify(route.params);
      if (openIds !== undefined && openIds !== ids) rollBackEdits(route);
      recordsToRollBack.clear();
      openIds = ids;
    },

    deactivate(route) {
      openIds = undefined;
      remember(route);
      rollBackEdits(route);
      recordsToRollBack.clear();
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
  /** The route to open if the record does not exist. By default, the list above the record's page. */
  listing?: RouteName;
  /** Flashed over the list. Null shows no message. */
  message?: string | null;
  /** Tells which failures lead back to the list. By default, only that the record does not exist. */
  isLost?: (failure: unknown) => boolean;
}

/**
 * Loads the record of a page. If the record does not exist, the user reads so and returns to the list. Any other failure
 * shows on the page, with "Try again".
 */
export function* findRecordOrRedirect<Name extends RecordName>(
  route: RouteMember,
  { type, id, query, listing, message, isLost = isGone }: FindOptions<Name>,
): Flow<RecordOf<Name>> {
  try {
    return yield* route.use(Store).find(type, id, { ...query, reload: true });
  } catch (failure) {
    if (isLost(failure)) {
      const name = readableName(type.slice(type.lastIndexOf('.') + 1));
      const text = message === undefined ? `${name} (# ${id}) is not found.` : message;

      yield* waitUntil(() => route.isWanted);
      if (text) route.use(FlashMessages).warning(text);
      route.replaceWith(listing ?? (route.routeName.replace(/\.show(\.index)?$/, '') as RouteName));
    }

    throw failure;
  }
}

function readableName(resource: string): string {
  return resource.replaceAll('-', ' ');
}
