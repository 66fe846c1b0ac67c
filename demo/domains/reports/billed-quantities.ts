import type { Row } from '@demo/database/row';
import { resource } from '@demo/engine/resource';

const dayOf = (line: Row) => line.db.calendar.dayOf(line.one('quantifies')?.text('start-at') ?? '');

export const billedQuantities = resource('service-type-unit-of-measure-quantities', {
  filters: {
    broker: (line, { names }) => names(line.one('quantifies')?.one('broker')),
    'quantifies-start-on-min': (line, { text }) => dayOf(line) >= text,
    'quantifies-start-on-max': (line, { text }) => dayOf(line) <= text,
    'quantity-min': (line, { text }) => line.number('quantity') >= Number(text),
  },
});
