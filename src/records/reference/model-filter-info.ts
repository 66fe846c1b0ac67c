import { dateTime, json, string } from '@core/store/fields';
import { Masking } from '@data/masking/masking';
import { FILTER_OPTIONS_TO_MOCK } from '@data/masking/models-to-mock';
import { record } from '@data/records/record';
import { lookUp } from '@lib/values/objects';

export interface FilterOptions {
  /** The filter's key, in snake_case. */
  filter: string;
  options: readonly (readonly [value: string | number, label?: string])[];
}

/**
 * Saving one asks the server which values exist for some filters. To declare a subtype, pass `{ extends: ModelFilterInfo,
 * resource: 'model-filter-info' }`, and add a getter for each filter.
 */
export class ModelFilterInfo extends record(
  'model-filter-info',
  {
    resourceType: string,
    /** The filters for which the server should return options, separated by commas. */
    filterKeys: json<string | readonly string[]>(),
    scopeFilters: json<Record<string, unknown>>(),
    options: json<readonly FilterOptions[]>({ readOnly: true }),
    createdAt: dateTime({ readOnly: true }),
  },
  { isInquiry: true },
) {
  /** Undefined until the server has returned the options of this filter. */
  pairsOf(filter: string): FilterOptions['options'] | undefined {
    const pairs = this.options?.find((entry) => entry.filter === filter)?.options;
    const kind = lookUp(FILTER_OPTIONS_TO_MOCK, filter);
    const masking = this.use(Masking);

    return kind && masking.isOn ? pairs?.map(([value, label]) => [value, masking.mock(kind, label)]) : pairs;
  }

  /** `optionsOf('trucker', 'companyName')` returns `{ id, companyName }` objects. */
  optionsOf<Label extends string>(filter: string, label: Label): Record<'id' | Label, string>[] | undefined {
    return this.pairsOf(filter)?.map(
      ([id, text = String(id)]) => ({ id: String(id), [label]: text }) as Record<'id' | Label, string>,
    );
  }
}
