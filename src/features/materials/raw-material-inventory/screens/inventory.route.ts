import { Route } from '@core/router/route';
import { queryParam, Screen } from '@core/router/screen';
import { addDays, type Day, validDay } from '@lib/dates/day';
import type { DayRange } from '@lib/dates/day-ranges';
import { DateTimeFormatter } from '@platform/time/date-time-formatter';

export class InventoryScreen extends Screen {
  @queryParam({ as: 'startOn', replace: true }) accessor startOn = '';
  @queryParam({ as: 'endOn', replace: true }) accessor endOn = '';

  /** How far back the days reach when the address names none. */
  protected readonly daysBack: number = 0;

  get effectiveStartOn(): Day {
    return validDay(this.startOn) ?? addDays(this.today, -this.daysBack);
  }

  get effectiveEndOn(): Day {
    return validDay(this.endOn) ?? this.today;
  }

  setDays({ startOn, endOn }: DayRange): void {
    this.startOn = startOn;
    this.endOn = endOn;
  }

  private get today(): Day {
    return this.use(DateTimeFormatter).today();
  }
}

class SupplierInventoryScreen extends InventoryScreen {
  @queryParam({ as: 'selectedMaterialTypes', replace: true }) accessor selectedMaterialTypes: string[] = [];
}

class SiteInventoryScreen extends InventoryScreen {
  protected override readonly daysBack = 7;
}

export class SupplierInventoryRoute extends Route {
  override screen = this.screenState(SupplierInventoryScreen);
}

export class SiteInventoryRoute extends Route {
  override screen = this.screenState(SiteInventoryScreen);
}
