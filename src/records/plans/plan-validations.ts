import { validates } from '@core/validation/validates';
import type { RecordOf } from '@core/store/record-types';
import type { Flow } from '@core/tasks/run';
import { Store } from '@data/store/store';
import { isValidIsoDate } from '@lib/dates/day';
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
    defaultMaterialTransactionTonsMax: validates.number({ gt: 0, lt: 100, allowString: true, allowBlank: true }),
    parallelProductionCount: validates.number({ gte: 1, allowString: true }),
    plannedNonProductionTruckCount: validates.number({ gte: 0, allowString: true }),
    startOn: [!plan.isTemplate && validates.presence(), optionalDay(plan.startOn)],
    explicitJobSiteStartOn: optionalDay(plan.explicitJobSiteStartOn),
    status: [validates.presence(), validates.inclusion({ in: statuses })],
    jobSite: !plan.isTemplate && validates.presence(),
    templateName: plan.isTemplate && [
      validates.presence(),
      validates.async({ dependsOn: plan.customerId }, () => checkTemplateNameIsFree(plan)),
    ],
  };
}

function optionalDay(text: Plan['startOn']) {
  return validates.inline(() => isValidIsoDate(text) || 'This field must be a valid date', { allowBlank: true });
}

function* checkTemplateNameIsFree(plan: Plan): Flow<true | string> {
  const namesakes = yield* plan.use(Store).query('job-production-plan', {
    filter: {
      customer: plan.customerId,
      'template-name': plan.templateName,
      status: statuses.join(','),
      ...(plan.id && { 'not-id': plan.id }),
    },
    page: { limit: 1 },
  });

  return namesakes.length === 0 || 'Template name must be unique';
}
