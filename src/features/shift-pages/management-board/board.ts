import { tracked } from '@core/reactive/tracked';
import { ViewState } from '@core/views/view-state';
import type { Day } from '@lib/dates/day';
import { LocalSettings } from '@platform/storage/local-settings';
import { NavHierarchy } from '@session/navigation/nav-hierarchy';
import { Drag } from '@ui/drag/drag';
import { Assignments } from './assignments';
import { BoardShifts } from './board-shifts';
import { DriverStatistics } from './driver-statistics';
import { type Cargo, Drops } from './drops';
import { Fleet } from './fleet';
import type { ManagementScreen } from './management-screen';
import { QuickAssign } from './quick-assign';
import type { Candidate } from './records/shift-candidates';

/** The user's switches, stored on the device. */
export const SWITCHES = {
  isDraftAssigning: 'Assign as drafts',
  isPreventingOverlappingShifts: 'Look for double bookings',
  isShowingDispatchInstructions: 'Show dispatch instructions',
  isShowingPurchaseOrders: 'Show releases',
};

interface BoardDialog {
  kind: 'driver' | 'trailer' | 'release' | 'details' | 'tractor' | 'driver day';
  shift: Candidate;
}

/** A trucker's dispatch board for one day. Each part of it has a class of its own. */
export class Board extends ViewState<{ truckerId: string; screen: ManagementScreen }> {
  readonly shifts: BoardShifts = new BoardShifts(this);
  readonly fleet: Fleet = new Fleet(this);
  readonly statistics: DriverStatistics = new DriverStatistics(this);
  readonly assignments: Assignments = new Assignments(this);
  readonly quickAssign: QuickAssign = new QuickAssign(this);
  readonly drops: Drops = new Drops(this);
  readonly drag = new Drag((cargo: Cargo) => cargo.label);

  @tracked accessor dialog: BoardDialog | null = null;

  get day(): Day {
    return this.use(NavHierarchy).dayOrToday(this.props.screen.selectedDate);
  }

  readonly showDay = (day: Day): void => {
    const { screen } = this.props;
    screen.selectedDate = this.use(NavHierarchy).unlessToday(day, screen.selectedDate);
  };

  /** The trucker's work of the day, as a filter of working shifts. */
  get dayFilter() {
    return {
      trucker: this.props.truckerId,
      cancelled: false,
      'related-tender-status': 'accepted',
      'start-date': this.day,
    };
  }

  isOn(key: keyof typeof SWITCHES): boolean {
    return this.use(LocalSettings).isOn(null, key);
  }

  turn(key: keyof typeof SWITCHES, isOn: boolean): void {
    this.use(LocalSettings).setSetting(null, key, isOn);
  }

  openDialog(dialog: BoardDialog): void {
    this.dialog = dialog;
  }

  readonly closeDialog = (): void => {
    this.dialog = null;
  };
}
