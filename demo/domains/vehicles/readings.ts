import { resource } from '@demo/engine/resource';

const RULES = {
  required: ['tractor', 'value', 'unit-of-measure', 'reading-on', 'reading-time'],
  filters: { trucker: 'tractor.trucker' },
};

export const odometerReadings = resource('tractor-odometer-readings', RULES);
export const fuelReadings = resource('tractor-fuel-consumption-readings', RULES);
