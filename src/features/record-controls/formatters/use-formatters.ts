import { useService } from '@core/services/use-service';
import type { RecordOf } from '@core/store/record-types';
import { type Loadable, mapLoadable } from '@core/tasks/loadable';
import { useComputedTask } from '@core/views/use-computed-task';
import { QueryAll } from '@data/loading/query-all';
import { Store } from '@data/store/store';
import { sortBy } from '@lib/lists/sort-by';
import { uniq } from '@lib/lists/uniq';
import type { FORMATTER_TYPES } from '@records/ticket-exports/organization-formatter';

export type Formatter = RecordOf<'organization-formatter'>;
export type FormatterType = (typeof FORMATTER_TYPES)[number]['type'];

interface Scope {
  brokerId: string;
  formatterType: FormatterType;
  status?: 'active' | 'inactive' | 'all';
  /** If this is left out, only formatters that can make files are returned, those of the library last. */
  isLibrary?: boolean;
}

/** Returns a branch's formatters of one type, by default only the active ones. New and changed formatters show at once. */
export function useFormatters(scope: Scope): Loadable<Formatter[]> {
  const { brokerId, formatterType, status = 'active', isLibrary } = scope;
  const [store, queryAll] = [useService(Store), useService(QueryAll)];

  const filter = {
    organization: `Broker|${brokerId}`,
    'formatter-type': formatterType,
    status: status === 'all' ? undefined : status,
  };

  const load = useComputedTask(filter, () => queryAll.perform('organization-formatter', { filter }));

  const stored = store
    .peekAll('organization-formatter')
    .filter((each) => each.organizationModelName === 'broker' && each.organizationId === brokerId);
  const formatters = uniq([...(load.value ?? []), ...stored])
    .filter((each) => !each.isNew && each.formatterType === formatterType)
    .filter((each) => status === 'all' || each.status === status)
    .filter((each) => (isLibrary === undefined ? each.canMakeFiles : Boolean(each.isLibrary) === isLibrary));
  const sorted = sortBy(formatters, (each) => each.isLibrary === true, 'name');

  return { ...mapLoadable(load, () => sorted), isLoading: load.isComputing };
}
