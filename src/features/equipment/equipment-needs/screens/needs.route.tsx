import { Route } from '@core/router/route';
import { Store } from '@data/store/store';
import { EquipmentClassificationPicker } from '@features/record-controls/pickers/classification-pickers';
import { asCommaList } from '@features/record-controls/pickers/record-filters';
import { addDays } from '@lib/dates/day';
import { uniqBy } from '@lib/lists/uniq';
import { compact } from '@lib/values/presence';
import { statuses } from '@records/plans/status/plan-statuses';
import { filters } from '@ui/filters/filters';
import type { Period } from '@ui/reports/periods';
import { reportScreen } from '@ui/reports/report-screen';
import { idOptions } from '@ui/selects/option';

const AROUND_TODAY = {
  default: (today) => ({ startOn: addDays(today, -3), endOn: addDays(today, 3) }),
  offersSingleDay: true,
} satisfies Period;

const LOCAL = { sentAs: false, isLocal: true } as const;

class NeedsScreen extends reportScreen(
  { ...AROUND_TODAY, as: ['startDate', 'endDate'] },
  {
    /** The user chooses it in the table, not among the filters. */
    mobilization: { sentAs: false, isIgnored: true },
    statuses: filters.choice({ ...LOCAL, label: 'Plan Status', options: statuses, isMultiple: true }),
    planners: filters.choice({
      ...LOCAL,
      isMultiple: true,
      options: (screen) =>
        idOptions(
          uniqBy(
            compact(
              screen
                .use(Store)
                .peekAll('equipment-movement.job-production-plan')
                .map((plan) => plan.planner),
            ),
            'id',
          ),
          'name',
        ),
    }),
    equipmentClassifications: {
      ...LOCAL,
      label: 'Classifications',
      as: 'equipmentClassifications',
      input: (props) => <EquipmentClassificationPicker {...asCommaList(props)} />,
    },
  },
) {}

export class NeedsRoute extends Route {
  override screen = this.screenState(NeedsScreen);
}
