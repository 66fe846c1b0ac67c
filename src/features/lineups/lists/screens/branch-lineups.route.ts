import { Route } from '@core/router/route';
import { modelTask } from '@data/loading/model-task';
import { addDays, firstDayOf, lastDayOf } from '@lib/dates/day';
import { reportScreen } from '@ui/reports/report-screen';
import { loadLineups } from '../load-lineups';

const WIDENING_DAYS = 14;

class BranchLineupsScreen extends reportScreen({
  default: (today) => ({ startOn: addDays(today, -5), endOn: addDays(today, 7) }),
}) {
  readonly addDaysBefore = (): void => {
    this.startOn = addDays(this.period.startOn, -WIDENING_DAYS);
  };

  readonly addDaysAfter = (): void => {
    this.endOn = addDays(this.period.endOn, WIDENING_DAYS);
  };
}

export class BranchLineupsRoute extends Route {
  override screen = this.screenState(BranchLineupsScreen);

  override modelTask = modelTask(this, () =>
    loadLineups(this, {
      of: { broker: this.param('branch_id') },
      firstDay: firstDayOf('week', this.screen.period.startOn),
      lastDay: lastDayOf('week', this.screen.period.endOn),
      sort: '-start-at-min,id',
    }),
  );
}
