import { tracked } from '@core/reactive/tracked';
import { Route } from '@core/router/route';
import { queryParam } from '@core/router/screen';
import { recordFilters } from '@features/record-controls/pickers/record-filters';
import { splitCommaList } from '@lib/lists/membership';
import { NavHierarchy } from '@session/navigation/nav-hierarchy';
import { filteredScreen } from '@ui/filters/filtered-screen';
import { filters } from '@ui/filters/filters';
import { NameChoice } from '../name-choice';
import { PRODUCTION_RATES, PROGRESS_OPTIONS, type ProgressFilters } from '../progress';

/** These filters hide rows that are already loaded, and send no request. */
const LOCAL = { isLocal: true, sentAs: false } as const;

export class PlanProgressScreen extends filteredScreen({
  job: filters.search({ ...LOCAL, label: 'Job name or number' }),
  planner: { ...LOCAL, input: (props) => <NameChoice {...props} of="planner" /> },
  customer: { ...LOCAL, input: (props) => <NameChoice {...props} of="customer" /> },
  materials: { ...LOCAL, input: (props) => <NameChoice {...props} of="materials" /> },
  businessUnits: recordFilters.businessUnit({ ...LOCAL, isMultiple: true }),
  productionRate: filters.choice({ ...LOCAL, options: PRODUCTION_RATES }),
  progress: filters.choice({ ...LOCAL, options: PROGRESS_OPTIONS }),
}) {
  @queryParam({ replace: true }) accessor date = '';

  /** The columns that the user has chosen, in addition to the progress. */
  @tracked accessor settings: readonly string[] = ['Start At', 'Planner', 'Customer'];

  get day(): string {
    return this.use(NavHierarchy).dayOrToday(this.date);
  }

  get narrowing(): ProgressFilters {
    return {
      planner: this.planner,
      customer: this.customer,
      materials: splitCommaList(this.materials),
      businessUnits: splitCommaList(this.businessUnits),
      productionRate: PRODUCTION_RATES.find((rate) => rate === this.productionRate) ?? null,
      progress: PROGRESS_OPTIONS.find((progress) => progress === this.progress) ?? null,
      jobNameOrNumberQuery: this.job,
    };
  }
}

export class PlanProgressRoute extends Route {
  override screen = this.screenState(PlanProgressScreen);
}
