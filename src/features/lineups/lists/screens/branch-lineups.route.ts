import { Route } from '@core/router/route';
import { queryParam, Screen } from '@core/router/screen';
import { modelTask } from '@data/loading/model-task';
import { addDays, type Day, firstDayOf, lastDayOf, validDay } from '@lib/dates/day';
import { DateTimeFormatter } from '@platform/time/date-time-formatter';
import { loadLineups } from '../load-lineups';

const WIDENING_DAYS = 14;

export class BranchLineupsScreen extends Screen {
  @queryParam({ refreshModel: true, replace: true }) accessor startOn = '';
  @queryParam({ refreshModel: true, replace: true }) accessor endOn = '';

  get today(): Day {
    return this.use(DateTimeFormatter).today();
  }

  get range(): { startOn: Day; endOn: Day } {
    return {
      startOn: validDay(this.startOn) ?? addDays(this.today, -5),
      endOn: validDay(this.endOn) ?? addDays(this.today, 7),
    };
  }

  readonly addDaysBefore = (): void => {
    this.startOn = addDays(this.range.startOn, -WIDENING_DAYS);
  };

  readonly addDaysAfter = (): void => {
    this.endOn = addDays(this.range.endOn, WIDENING_DAYS);
  };
}

export class BranchLineupsRoute extends Route {
  override screen = this.screenState(BranchLineupsScreen);

  override modelTask = modelTask(this, function* () {
    return yield* loadLineups(this, {
      of: { broker: this.param('branch_id') },
      firstDay: firstDayOf('week', this.screen.range.startOn),
      lastDay: lastDayOf('week', this.screen.range.endOn),
      sort: '-start-at-min,id',
    });
  });
}
