import { tracked } from '@core/reactive/tracked';
import { splitCommaList, toggled } from '@lib/lists/membership';
import { uniq } from '@lib/lists/uniq';
import { PLAN_FLAG_GROUPS } from './plan-flags';

/** The filters whose options come from the server. */
export const OPTION_KINDS = [
  'customers',
  'businessUnits',
  'planners',
  'projectManagers',
  'trailerClassifications',
  'sites',
  'materialTypes',
] as const;

export type OptionKind = (typeof OPTION_KINDS)[number];
type SelectionKind = OptionKind | 'statuses' | 'others';

/** Stores the selections as lists with commas. The holder of a filtered screen stores them in the address. */
export interface ParamHolder {
  filterValue(name: string): string;
  changeParam(name: string, value: string | null): void;
}

class LocalParams implements ParamHolder {
  @tracked private accessor values: Readonly<Record<string, string | null>> = {};

  filterValue(name: string): string {
    return this.values[name] ?? '';
  }

  changeParam(name: string, value: string | null): void {
    this.values = { ...this.values, [name]: value };
  }
}

/** The filters that the user has chosen for a list of plans. Without a holder, the address does not change. */
export class PlanSelections {
  constructor(readonly params: ParamHolder = new LocalParams()) {}

  selected(kind: SelectionKind): string[] {
    return this.entriesOf(kind).filter((entry) => !isExclusion(kind, entry));
  }

  get rejectedCustomerIds(): string[] {
    return this.entriesOf('customers')
      .filter((entry) => isExclusion('customers', entry))
      .map((entry) => entry.slice(1));
  }

  set(kind: SelectionKind, entries: readonly string[]): void {
    this.params.changeParam(kind, entries.join(','));
    if (kind === 'materialTypes') this.params.changeParam('ultimateMaterialTypes', null);
  }

  /** A customer's id with a minus sign excludes that customer. */
  toggle(kind: SelectionKind, entry: string): void {
    this.set(kind, toggled(this.entriesOf(kind), entry));
  }

  toggleFlag(attribute: string): void {
    const group = PLAN_FLAG_GROUPS.find((flags) => flags.some((flag) => flag.attribute === attribute)) ?? [];
    const rivals = group.map((flag) => flag.attribute).filter((other) => other !== attribute);

    this.set(
      'others',
      toggled(
        this.selected('others').filter((other) => !rivals.includes(other)),
        attribute,
      ),
    );
  }

  /** The part of the selections that the server can apply. */
  get serverFilter(): Record<string, string> {
    const sitesOf = (suffix: string) =>
      this.selected('sites')
        .filter((key) => key.endsWith(suffix))
        .map((key) => key.slice(0, -suffix.length));

    const lists = {
      ultimate_material_types: this.selected('materialTypes'),
      project_manager: this.selected('projectManagers'),
      planner: this.selected('planners'),
      customer: this.selected('customers'),
      business_unit: this.selected('businessUnits'),
      trailer_classification_or_equivalent: this.selected('trailerClassifications'),
      status: this.selected('statuses'),
      job_site: sitesOf('-J'),
      material_site: sitesOf('-M'),
    };

    return Object.fromEntries(
      Object.entries(lists).flatMap(([key, list]) => (list.length > 0 ? [[key, list.join(',')]] : [])),
    );
  }

  /** Links use two names for the filter by base material, so this reads both. */
  private entriesOf(kind: SelectionKind): string[] {
    const names = kind === 'materialTypes' ? [kind, 'ultimateMaterialTypes'] : [kind];

    return uniq(names.flatMap((name) => splitCommaList(this.params.filterValue(name))));
  }
}

function isExclusion(kind: SelectionKind, entry: string): boolean {
  return kind === 'customers' && entry.startsWith('-');
}
