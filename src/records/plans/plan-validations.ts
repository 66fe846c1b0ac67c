import type { RecordOf } from '@core/store/record-types';
import { validates } from '@core/validation/validates';
import { isValidIsoDate } from '@lib/dates/day';
import { unique } from '../validators/unique';
import { statuses } from './status/plan-statuses';

type Plan = RecordOf<'job-production-plan'>;

const optionalAmount = validates.number({ gt: 0, allowString: true, allowBlank: true });

export function planRules(plan: Plan) {
  return {
    goalHours: optionalAmount,
    goalQuantity: optionalAmount,
    drivingMinutesPerCycle: optionalAmount,
    materialSiteMinutesPerCycle: optionalAmount,
    tonsPerCycle: optionalAmount,
    costPerTruckHour: optionalAmount,
    costPerCrewHour: optionalAmount,
    defaultMaterialTransactionTonsMax: validates.number({
      gt: 0,
      lt: 100,
      allowString: true,
      allowBlank: true,
    }),
    parallelProductionCount: validates.number({ gte: 1, allowString: true }),
    plannedNonProductionTruckCount: validates.number({ gte: 0, allowString: true }),
    startOn: [!plan.isTemplate && validates.presence(), optionalDay(plan.startOn)],
    explicitJobSiteStartOn: optionalDay(plan.explicitJobSiteStartOn),
    status: [validates.presence(), validates.inclusion({ in: statuses })],
    jobSite: !plan.isTemplate && validates.presence(),
    templateName: plan.isTemplate && [validates.presence(), unique.planTemplateName(plan)],
  };
}

function optionalDay(text: Plan['startOn']) {
  return validates.inline(() => isValidIsoDate(text) || 'This field must be a valid date', {
    allowBlank: true,
  });
}
