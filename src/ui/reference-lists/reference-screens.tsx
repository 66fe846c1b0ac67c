import { Route } from '@core/router/route';
import type { RouteMember } from '@core/router/route-member';
import type { ParamName } from '@core/router/route-name';
import { routeView } from '@core/router/route-view';
import { useRoute } from '@core/router/use-route';
import type { Flow } from '@core/tasks/run';
import { resolved } from '@core/tasks/waits';
import { editRouteOf } from '@data/loading/edit-route-of';
import { type ModelTask, modelTask } from '@data/loading/model-task';
import { findRecordOrRedirect, rollbackOnDeactivate } from '@data/loading/record-behaviours';
import { pagedModelTask } from '@data/paging/paged-model-task';
import type { BaseModel } from '@data/records/base-model';
import { Store } from '@data/store/store';
import { presence } from '@lib/values/presence';
import { pageTitle } from '@session/layout/title-bar';
import { filteredScreen } from '@ui/filters/filtered-screen';
import { searchView } from '@ui/filters/search-view';
import { observer } from 'mobx-react-lite';
import { ReferenceFormPage } from './reference-form-page';
import { referenceLinks } from './reference-links';
import { nameOf, type ReferenceList } from './reference-list';
import { ReferenceListPage, type ListTask } from './reference-list-page';
import { ReferenceRecordPage } from './reference-record-page';
import { createRecord, heldRecords, loadWholeList } from './reference-records';

export type ReferenceScreens = Record<'list' | 'search' | 'new' | 'record' | 'show' | 'edit', object>;

/** Returns every screen that a reference list can have. `referenceRoutes` picks the ones that it needs. */
export function referenceScreens(list: ReferenceList): ReferenceScreens {
  return { ...listScreens(list), ...recordScreens(list), new: newScreen(list) };
}

function listScreens(list: ReferenceList) {
  const ListScreen = filteredScreen(list.filters ?? {});

  class ListRoute extends Route {
    override screen = this.screenState(ListScreen);

    override modelTask: ListTask = list.paged
      ? pagedModelTask(this, list.type, () => {
          const filter: Record<string, unknown> = {
            ...list.scope?.(this).filter,
            ...this.screen.filter,
          };

          // For a search by similar names, the server puts the best match first. So do not sort.
          return { ...list.query, ...list.paged, ...(filter.similar ? { sort: undefined } : {}), filter };
        })
      : modelTask(this, { preload: () => presence(heldRecords(list, this)) }, () =>
          loadWholeList(list, this),
        );
  }

  return {
    list: routeView(ListRoute, ({ route, screen }) => (
      <ReferenceListPage list={list} screen={screen} from={route.modelTask} />
    )),
    search: searchView(ListScreen, { title: `Search ${list.title}` }),
  };
}

function newScreen(list: ReferenceList) {
  class NewRoute extends Route {
    override behaviours = [rollbackOnDeactivate(), ...(list.newBehaviours ?? [])];

    override modelTask: ModelTask<BaseModel> = modelTask(this, () => resolved(createRecord(list, this)));
  }

  return routeView(NewRoute, ({ route }) => (
    <ReferenceFormPage list={list} verb="New" from={route.modelTask} />
  ));
}

function recordScreens(list: ReferenceList) {
  /** Loads the record once for its page and its form. */
  class RecordRoute extends Route {
    override behaviours = [
      pageTitle(
        () => list.pageTitle?.(this.id) ?? this.name ?? list.kind,
        () => this.name,
      ),
    ];

    override modelTask: ModelTask<BaseModel> = modelTask(this, () => findRecord(list, this, this.id));

    get id(): string {
      return this.param(this.node.paramNames.at(-1) as ParamName);
    }

    get name(): string | undefined {
      return this.record && nameOf(this.record, list);
    }

    /** While the record loads, its stored copy shows. */
    get record(): BaseModel | undefined {
      const { value, isLoading } = this.modelTask;

      const held: BaseModel | undefined = this.use(Store).peek(list.type, this.id);

      return isLoading ? held : value;
    }
  }

  const EditRoute = editRouteOf(RecordRoute, list.editBehaviours);

  const RecordView = observer(function RecordView() {
    const { record, modelTask: load } = useRoute(RecordRoute);
    const from = {
      value: record,
      isLoading: !record && load.isLoading,
      errors: load.errors,
      retry: load.retry,
    };

    return <ReferenceRecordPage list={list} from={from} />;
  });

  return {
    record: RecordRoute,
    show: RecordView,
    edit: routeView(EditRoute, ({ route }) => (
      <ReferenceFormPage list={list} verb="Edit" from={route.modelTask} />
    )),
  };
}

function* findRecord(list: ReferenceList, route: RouteMember, id: string): Flow<BaseModel> {
  const { type, query } = list;
  const message = list.notFoundMessage?.(id);
  if (!message) return yield* route.use(Store).find(type, id, { ...query, reload: true });

  return yield* findRecordOrRedirect(route, {
    type,
    id,
    query,
    listing: referenceLinks(route).list,
    message,
  });
}
