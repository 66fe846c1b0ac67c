import { Admission } from '@core/router/admission';
import { Route } from '@core/router/route';
import type { Flow } from '@core/tasks/run';
import { task } from '@core/tasks/task';
import { Store } from '@data/store/store';
import { stockpilingScreen } from '@features/trucking-reports/volume/stockpiling-screen';
import { FlashMessages } from '@platform/flash/flash-messages';
import { BRANCH, TRUCKER } from '@session/navigation/perspectives';
import { UserRoute } from '@session/perspectives/user-route';
import { CurrentUser } from '@session/user/current-user';
import { REPORT_CARD_PERIOD } from '../report-card-periods';

/**
 * The report cards of each kind of page. `level` is what the cards are about, and `filter` limits them to the page's
 * organization.
 */
const KINDS = {
  user: { level: 'date', filter: 'driver' },
  trucker: { level: 'driver', filter: 'trucker' },
  customer: { level: 'trucker', filter: 'customer' },
  branch: { level: 'trucker', filter: 'broker' },
} as const;

const TRUCKER_CARDS = `${TRUCKER}.monitor.trucker-management.trucking-report-cards` as const;

class TruckingReportCardsScreen extends stockpilingScreen(
  { ...REPORT_CARD_PERIOD, as: ['startDate', 'endDate'] },
  'excludeStockpiling',
) {}

export class TruckingReportCardsRoute extends Route {
  override screen = this.screenState(TruckingReportCardsScreen);

  /** The kind of page. It is undefined on the administrators' page, which compares the branches. */
  private readonly kind = (['user', 'trucker', 'customer', 'branch'] as const).find((kind) =>
    this.node.paramNames.includes(`${kind}_id`),
  );

  readonly level = this.kind ? KINDS[this.kind].level : 'broker';

  get organizationFilter(): Record<string, string> {
    const { kind } = this;
    if (!kind) return {};

    const id = kind === 'user' ? this.enclosing(UserRoute).id : this.param(`${kind}_id`);
    return { [KINDS[kind].filter]: id };
  }

  /** A customer's managers also see the grades of truckers whose own pages are closed to them. */
  readonly canOpenReportCard = (id: string): boolean =>
    this.level !== 'trucker' || this.use(Admission).isOpen({ to: TRUCKER_CARDS, params: { trucker_id: id } });

  /** Opens the report cards of a branch, a trucker or a driver, for the same period. */
  readonly goToReportCardTask = task(this, { policy: 'restartable' }, function* (id: string): Flow {
    const { query } = this.screen;

    if (this.level === 'broker') {
      this.transitionTo(`${BRANCH}.monitor.trucking-report-cards`, { params: { branch_id: id }, query });
    } else if (this.level === 'trucker') {
      const trucker = yield* this.use(Store).find('trucker', id, { include: 'broker' });

      this.transitionTo(TRUCKER_CARDS, {
        params: { branch_id: trucker.brokerId ?? this.param('branch_id'), trucker_id: id },
        query,
      });
    } else {
      yield* this.transitionToDriverReportCardTask.perform(id);
    }
  });

  readonly transitionToDriverReportCardTask = task(
    this,
    { policy: 'restartable' },
    function* (userId: string): Flow {
      if (yield* this.use(CurrentUser).canUpdateUserTask.perform(userId)) {
        this.transitionTo('browse.users.show.driver-report-card', {
          params: { user_id: userId },
          query: this.screen.query,
        });
      } else {
        this.use(FlashMessages).error(
          'Sorry, we are unable to show you the report card for this user because they have memberships with organizations that you do not manage.',
        );
      }
    },
  );
}
