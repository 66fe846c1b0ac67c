import { Route } from '@core/router/route';
import { modelTask } from '@data/loading/model-task';
import { QueryAll } from '@data/loading/query-all';
import { addDays } from '@lib/dates/day';
import { requireBranchMember } from '@session/guards/guards';
import { filters } from '@ui/filters/filters';
import type { Period } from '@ui/reports/periods';
import { reportScreen } from '@ui/reports/report-screen';

const INCLUDES = [
  'planner',
  'job-site',
  'job-production-plan-material-types.material-site',
  'job-production-plan-material-types.material-type.material-supplier',
  'job-production-plan-material-types.job-production-plan-material-type-quality-control-requirements.quality-control-classification',
].join(',');

const NEXT_WEEK = {
  default: (today) => ({ startOn: today, endOn: addDays(today, 7) }),
  offersSingleDay: true,
} satisfies Period;

export class QualityControlRequirementsScreen extends reportScreen(NEXT_WEEK, {
  groupings: filters.choice({
    label: 'Group by',
    isMultiple: true,
    default: 'startOn',
    sentAs: false,
    isLocal: true,
    isStanding: true,
    options: [
      { value: 'startOn', label: 'Day' },
      { value: 'qcType', label: 'Type' },
    ],
  }),
}) {}

export class QualityControlRequirementsRoute extends Route {
  override screen = this.screenState(QualityControlRequirementsScreen);
  override behaviours = [requireBranchMember()];

  override modelTask = modelTask(this, function* () {
    const { startOn, endOn } = this.screen.period;

    return yield* this.use(QueryAll).perform('qc-report.job-production-plan', {
      filter: { broker: this.param('branch_id'), 'start-on-min': startOn, 'start-on-max': endOn },
      include: INCLUDES,
      sort: 'start-on',
    });
  });
}
