import type { Row } from '@demo/database/row';
import { resource } from '@demo/engine/resource';
import { STATE_CODE_OPTIONS } from '@lib/constants/regions';

export const TRACTOR_COLORS = ['white', 'red', 'blue', 'black', 'green', 'silver', 'yellow'];

const isOnShift = (vehicle: Row, key: string) =>
  vehicle.db.where('tender-job-schedule-shifts', { [key]: vehicle }).length > 0;

/** The text of a parking address counts as its formatted form. Boards and maps show only that form. */
const formattedParking = {
  'parking-address-formatted': (vehicle: Row) => vehicle.get('parking-address'),
};

export const tractors = resource('tractors', {
  required: ['number', 'trucker'],
  dependents: ['resource-unavailabilities'],
  computed: { ...formattedParking, name: (tractor) => `#${tractor.text('number')}` },
  filters: { broker: 'trucker.broker' },
  meta: { current_user_can_destroy: (tractor) => !isOnShift(tractor, 'tractor') },
  topMeta: () => ({
    'plate-jurisdictions': STATE_CODE_OPTIONS.map(({ code, name }) => [code, name]),
    'color-names': TRACTOR_COLORS,
  }),
});

export const trailers = resource('trailers', {
  required: ['number', 'trucker', 'trailer-classification'],
  dependents: ['resource-unavailabilities'],
  computed: {
    ...formattedParking,
    name: (trailer) =>
      `#${trailer.text('number')} ${trailer.one('trailer-classification')?.text('name') ?? ''}`.trim(),
  },
  filters: { broker: 'trucker.broker' },
  meta: { is_shift_assigned: (trailer) => isOnShift(trailer, 'trailer') },
  topMeta: () => ({
    compositions: ['aluminum', 'steel'],
    kinds: ['dump', 'live_bottom', 'lowboy'],
    'frame-kinds': ['framed', 'frameless'],
    'tarp-kinds': ['electric', 'manual', 'none'],
  }),
});
