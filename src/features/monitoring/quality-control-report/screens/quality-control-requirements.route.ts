import { Route } from '@core/router/route';
import type { Flow } from '@core/tasks/run';
import { modelTask } from '@data/loading/model-task';
import { QueryAll } from '@data/loading/query-all';
import { addDays } from '@lib/dates/day';
import { splitCommaList } from '@lib/lists/membership';
import { widePage } from '@session/layout/wide-page';
import type { Filter } from '@ui/filters/filter';
import { filters } from '@ui/filters/filters';
import type { Period } from '@ui/reports/periods';
import { reportScreen } from '@ui/reports/report-screen';
import type { QcReportPlan } from '../records/qc-report-records';
import {
  choicesIn,
  isAmong,
  requirementRows,
  type RequirementRow,
  ROW_FILTERS,
  type RowFilter,
} from '../requirement-rows';

const PLAN = 'qc-report.job-production-plan';

const INCLUDES = [
  'planner',
  'project-manager',
  'customer',
  'job-site',
  'job-production-plan-material-types.material-site',
  'job-production-plan-material-types.material-type.material-supplier',
  'job-production-plan-material-types.job-production-plan-material-type-quality-control-requirements.quality-control-classification',
].join(',');

const NEXT_WEEK = {
  default: (today) => ({ startOn: today, endOn: addDays(today, 7) }),
  offersSingleDay: true,
} satisfies Period;

/** Returns a filter for the loaded rows. It offers only the values that occur in them. */
function rowFilter(name: RowFilter, label: string): Filter {
  return filters.choice({
    label,
    as: name,
    isMultiple: true,
    sentAs: false,
    isLocal: true,
    options(screen) {
      const plans = screen.enclosing(QualityControlRequirementsRoute).modelTask.value ?? [];
      return choicesIn(requirementRows(plans), name);
    },
  });
}

export class QualityControlRequirementsScreen extends reportScreen(NEXT_WEEK, {
  customers: rowFilter('customers', 'Customer'),
  projectManagers: rowFilter('projectManagers', 'Project Manager'),
  sites: rowFilter('sites', 'Site'),
  materialTypes: rowFilter('materialTypes', 'Material'),
  groupings: filters.choice({
    label: 'Group by',
    isMultiple: true,
    sentAs: false,
    isLocal: true,
    isStanding: true,
    options: [
      { value: 'startOn', label: 'Day' },
      { value: 'qcType', label: 'Type' },
    ],
  }),
}) {
  rowsOf(plans: readonly QcReportPlan[]): RequirementRow[] {
    return requirementRows(plans).filter((row) =>
      ROW_FILTERS.every((name) => isAmong(row, name, splitCommaList(this[name]))),
    );
  }
}

export class QualityControlRequirementsRoute extends Route {
  override screen = this.screenState(QualityControlRequirementsScreen);
  override behaviours = [widePage()];

  override modelTask = modelTask(this, function* () {
    const { startOn, endOn } = this.screen.period;

    return yield* this.use(QueryAll).perform(PLAN, {
      filter: { broker: this.param('branch_id'), 'start-on-min': startOn, 'start-on-max': endOn },
      include: INCLUDES,
      sort: 'start-on',
    });
  });

  /** Returns those of the plans that ask for tests. */
  *withRequirements<Plan extends { id: string }>(plans: readonly Plan[]): Flow<Plan[]> {
    const ids = plans.map(({ id }) => id);
    const loaded = yield* this.use(QueryAll).byIds(PLAN, ids, { include: INCLUDES });

    return plans.filter(({ id }) => loaded.some((plan) => plan.id === id && plan.hasQCRequirements));
  }
}
