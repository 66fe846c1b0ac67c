import { Route } from '@core/router/route';
import { queryParam, Screen } from '@core/router/screen';
import { toNumber } from '@lib/numbers/parse-number';

const DEFAULTS = { max: 2, min: 2, interval: 6 };

class DashboardScreen extends Screen {
  @queryParam({ as: 'max', replace: true }) accessor maxText = String(DEFAULTS.max);
  @queryParam({ as: 'min', replace: true }) accessor minText = String(DEFAULTS.min);
  @queryParam({ as: 'interval', replace: true }) accessor intervalText = String(DEFAULTS.interval);
  @queryParam({ as: 'materialSiteId', replace: true }) accessor materialSiteId = '';
  @queryParam({ as: 'materialTypeId', replace: true }) accessor materialTypeId = '';

  get max(): number {
    return above(this.maxText) ?? DEFAULTS.max;
  }

  get min(): number {
    return toNumber(this.minText) === 0 ? 0 : (above(this.minText) ?? DEFAULTS.min);
  }

  get interval(): number {
    return above(this.intervalText) ?? DEFAULTS.interval;
  }
}

function above(text: string): number | undefined {
  const value = toNumber(text);
  return value !== null && value > 0 ? value : undefined;
}

export class DashboardRoute extends Route {
  override screen = this.screenState(DashboardScreen);
}
