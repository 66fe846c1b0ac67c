import { Route } from '@core/router/route';
import { queryParam, Screen } from '@core/router/screen';
import type { RecordOf } from '@core/store/record-types';
import type { Flow } from '@core/tasks/run';
import { modelTask } from '@data/loading/model-task';
import { Store } from '@data/store/store';
import {
  TRUCKER_SHIFT_SET_INCLUDES,
  TRUCKER_SHIFT_SET_SHOW_INCLUDES,
} from '@records/driver-days/trucker-shift-set';
import { fullWidth } from '@session/layout/container';
import { hideSidebar } from '@session/layout/sidebar';
import { pageTitle } from '@session/layout/title-bar';

type DriverDay = RecordOf<'trucker-shift-set'>;

export class DriverDayScreen extends Screen<DriverDayRoute> {
  @queryParam({ replace: true }) accessor selectedView = 'time_cards';
  @queryParam({ replace: true }) accessor selectedLocationsView: string | null = null;
  /** The month that the calendar shows. */
  @queryParam({ replace: true }) accessor selectedDate: string | null = null;

  /** Shows another day of the same list. */
  readonly showDay = (driverDayId: string): void => {
    if (!driverDayId) return;

    this.selectedDate = null;
    this.transitionTo(this.routeName, {
      params: { trucker_shift_set_id: driverDayId },
      query: { selectedLocationsView: this.selectedLocationsView },
    });
  };
}

export class DriverDayRoute extends Route {
  override screen = this.screenState(DriverDayScreen);
  override behaviours = [
    fullWidth(),
    hideSidebar(),
    pageTitle(
      () => `Driver Day #${this.param('trucker_shift_set_id')}`,
      () => this.modelTask.value?.driver?.name ?? 'Driver Day',
    ),
  ];

  override modelTask = modelTask(this, { preload: () => this.heldDay }, function* (): Flow<DriverDay> {
    this.loaded = yield* this.use(Store).find('trucker-shift-set', this.param('trucker_shift_set_id'), {
      reload: true,
      include: [...TRUCKER_SHIFT_SET_INCLUDES, ...TRUCKER_SHIFT_SET_SHOW_INCLUDES].join(','),
      meta: {
        trucker_shift_set: 'shortfall_calculation_details',
        time_card: 'current_user_can_update_time_card',
        tender_job_schedule_shift: 'calculations',
        job_schedule_shift: 'accepted_shift_assignment',
        job_production_plan_segment: 'net_productive_cycle_minutes',
      },
    });

    return this.loaded;
  });

  private loaded: DriverDay | undefined;

  /** The day that this page has loaded before. Other days in the store may lack some fields. */
  private get heldDay(): DriverDay | undefined {
    return this.loaded?.id === this.param('trucker_shift_set_id') ? this.loaded : undefined;
  }
}
