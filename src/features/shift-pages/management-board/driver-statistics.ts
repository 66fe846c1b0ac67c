import { computedTask } from '@core/tasks/computed-task';
import type { Flow } from '@core/tasks/run';
import { BoardPart } from '@core/views/board-part';
import { QueryAll } from '@data/loading/query-all';
import { addDays } from '@lib/dates/day';
import { Clock } from '@platform/clock/clock';
import { Comparison } from '@records/report-cards/comparison';
import type { ReportCard } from '@records/report-cards/report-card';
import { SUBJECTS } from '@records/report-cards/subjects';
import { loadSummary } from '@records/summaries/load-summary';
import { NavHierarchy } from '@session/navigation/nav-hierarchy';
import { SessionUser } from '@session/user/session-user';
import type { Board } from './board';
import type { FleetShift } from './records/shift-management';

const REPORT_DAYS = 30;

/** How much and how well the trucker's drivers have worked lately. Nothing is loaded until the user asks to see it. */
export class DriverStatistics extends BoardPart<Board> {
  private readonly recentShifts = computedTask(
    this,
    () => this.shownTruckerId,
    function* (trucker): Flow<readonly FleetShift[]> {
      if (!trucker) return [];

      return yield* this.use(QueryAll).perform('shift-management.tender-job-schedule-shift', {
        filter: {
          trucker,
          cancelled: false,
          'related-tender-status': 'accepted',
          without_seller_operations_contact: false,
          'shift-starts-after': addDays(this.today, -7),
        },
        include: 'seller-operations-contact,accepted-trucker',
      });
    },
  );

  private readonly reportCards = computedTask(
    this,
    () => (this.mayShowReportCards ? this.shownTruckerId : null),
    function* (trucker): Flow<readonly ReportCard[]> {
      if (!trucker) return [];

      const comparison = new Comparison({
        subject: 'Driver',
        level: 'driver',
        dimensions: SUBJECTS.TRUCKER,
      });
      comparison.buildReportCards(
        yield* loadSummary(this, 'shift-summary', {
          startOn: addDays(this.today, -REPORT_DAYS),
          endOn: addDays(this.today, -1),
          filters: { trucker },
          groupBy: ['driver'],
        }),
      );
      return comparison.reportCards;
    },
  );

  recentShiftCount(driverId: string): number {
    const now = this.use(Clock).now();

    return (this.recentShifts.value ?? []).filter(
      ({ sellerOperationsContactId, startAt }) =>
        sellerOperationsContactId === driverId && startAt && startAt < now,
    ).length;
  }

  getReportCardForDriver(driverId: string): ReportCard | undefined {
    return this.reportCards.value?.find(({ levelId }) => String(levelId) === driverId);
  }

  private get today() {
    return this.use(NavHierarchy).today;
  }

  private get shownTruckerId(): string | null {
    const { truckerId, screen } = this.board.props;
    return screen.isShowingDriverStats ? truckerId : null;
  }

  private get mayShowReportCards(): boolean {
    return (
      this.use(SessionUser).isMemberOfBranch ||
      !!this.use(NavHierarchy).branch?.makeTruckerReportCardVisibleToTruckers
    );
  }
}
