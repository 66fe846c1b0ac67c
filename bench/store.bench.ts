import { App } from '@core/services/app';
import { belongsTo, boolean, dateTime, hasMany, number, string } from '@core/store/fields';
import { record } from '@data/records/record';
import { asDocument } from '@data/server/read-answer';
import { Store } from '@data/store/store';
import { provideStandIns } from '@platform/provide-stand-ins';
import { autorun } from 'mobx';
import type { Figure } from './runner/figure';
import { heapBytes, medianMs } from './runner/measuring';

declare module '@core/store/record-types' {
  interface RecordTypes {
    parcel: Parcel;
    depot: Depot;
  }
}

const COUNT = 10_000;

class Depot extends record('depot', {
  sent: hasMany('parcel'),
  sorted: hasMany('parcel'),
  received: hasMany('parcel'),
}) {}

class Parcel extends record('parcel', {
  label: string,
  status: string,
  notes: string,
  ticketNumber: string,
  zoneId: string,
  colorHex: string,
  tons: number,
  miles: number,
  minutes: number,
  price: number,
  position: number,
  stops: number,
  isFragile: boolean,
  isInsured: boolean,
  isLate: boolean,
  isPaid: boolean,
  createdAt: dateTime,
  updatedAt: dateTime,
  startAt: dateTime,
  endAt: dateTime,
  origin: belongsTo('depot', { inverse: 'sent' }),
  hub: belongsTo('depot', { inverse: 'sorted' }),
  destination: belongsTo('depot', { inverse: 'received' }),
}) {}

function resource(index: number) {
  const instant = (hours: number) => new Date(Date.UTC(2026, 0, 1, hours, index)).toISOString();
  const depot = (id: number) => ({ data: { type: 'depots', id: String(id) } });

  return {
    type: 'parcels',
    id: String(index),
    attributes: {
      label: `Parcel ${index}`,
      status: 'accepted',
      notes: `Leave at gate ${index % 9}`,
      'ticket-number': `T-${index}`,
      'zone-id': 'America/Chicago',
      'color-hex': '#2f55d4',
      tons: index / 8,
      miles: index % 90,
      minutes: index % 600,
      price: 12.5,
      position: index,
      stops: 2,
      'is-fragile': false,
      'is-insured': true,
      'is-late': index % 2 === 0,
      'is-paid': false,
      'created-at': instant(0),
      'updated-at': instant(1),
      'start-at': instant(2),
      'end-at': instant(3),
    },
    relationships: { origin: depot(index % 20), hub: depot(index % 200), destination: depot(index % 1000) },
  };
}

function emptyStore(): Store {
  const app = new App();
  provideStandIns(app);
  app.use(Store).catalog.register([Depot, Parcel]);
  return app.use(Store);
}

function load(store: Store, answer: string): Store {
  let length = 0;
  for (const { label, status, tons, isLate, startAt } of store.push(
    asDocument(JSON.parse(answer)),
    'parcel',
  )) {
    length += [label, status, tons, isLate, startAt].length;
  }
  if (length !== COUNT * 5) throw new Error('Not every record was loaded');
  return store;
}

function notificationsOnRepeat(store: Store, answer: string): number {
  const names = [...store.catalog.schema('parcel').fields.keys()];
  let runs = 0;

  const stop = autorun(() => {
    for (const parcel of store.peekAll('parcel')) names.forEach((name) => parcel.getValue(name));
    runs++;
  });
  load(store, answer);
  stop();
  return runs - 1;
}

export async function measure(): Promise<Figure[]> {
  const answer = JSON.stringify({ data: Array.from({ length: COUNT }, (_, index) => resource(index)) });
  const parseMs = await medianMs(() => JSON.parse(answer));
  const loadMs = await medianMs(() => load(emptyStore(), answer));

  const heapBefore = heapBytes();
  const store = load(emptyStore(), answer);
  const heapPerRecord = (heapBytes() - heapBefore) / COUNT / 1024;

  return [
    {
      name: 'store: load and read 10,000 resources',
      value: loadMs / parseMs,
      budget: 5,
      unit: '× JSON.parse',
    },
    { name: 'store: heap for each record', value: heapPerRecord, budget: 1.5, unit: 'KB' },
    {
      name: 'store: observers told of the same answer',
      value: notificationsOnRepeat(store, answer),
      budget: 0,
      unit: 'runs',
    },
  ];
}
