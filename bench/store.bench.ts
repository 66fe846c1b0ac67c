import { App } from '@core/services/app';
import { belongsTo, boolean, dateTime, hasMany, number, string } from '@core/store/fields';
import { record } from '@data/records/record';
import { asDocument } from '@data/server/read-response';
import { Store } from '@data/store/store';
import { provideStandIns } from '@platform/provide-stand-ins';
import { autorun } from 'mobx';
import type { Figure } from './runner/figure';
import { retainedBytes, timeRatio } from './runner/measuring';

declare module '@core/store/record-types' {
  interface RecordTypes {
    parcel: Parcel;
    depot: Depot;
    courier: Courier;
  }
}

const COUNT = 10_000;

class Depot extends record('depot', {
  sent: hasMany('parcel'),
  sorted: hasMany('parcel'),
  received: hasMany('parcel'),
}) {}

class Courier extends record('courier', { parcels: hasMany('parcel') }) {}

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
  couriers: hasMany('courier', { inverse: 'parcels' }),
}) {}

function resource(index: number, courierCount: number) {
  const instant = (hours: number) => new Date(Date.UTC(2026, 0, 1, hours, index)).toISOString();
  const depot = (id: number) => ({ data: { type: 'depots', id: String(id) } });
  const couriers = Array.from({ length: courierCount }, (_, leg) => ({
    type: 'couriers',
    id: String((index + leg * 7) % 500),
  }));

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
    relationships: {
      origin: depot(index % 20),
      hub: depot(index % 200),
      destination: depot(index % 1000),
      ...(courierCount > 0 && { couriers: { data: couriers } }),
    },
  };
}

function emptyStore(): Store {
  const app = new App();
  provideStandIns(app);
  app.use(Store).catalog.register([Courier, Depot, Parcel]);
  return app.use(Store);
}

function load(store: Store, response: string): Store {
  let length = 0;
  for (const { label, status, tons, isLate, startAt } of store.push(
    asDocument(JSON.parse(response)),
    'parcel',
  )) {
    length += [label, status, tons, isLate, startAt].length;
  }
  if (length !== COUNT * 5) throw new Error('Not every record was loaded');
  return store;
}

function notificationsOnRepeat(store: Store, response: string): number {
  const names = [...store.catalog.schema('parcel').fields.keys()];
  let runs = 0;

  const stop = autorun(() => {
    for (const parcel of store.peekAll('parcel')) names.forEach((name) => parcel.getValue(name));
    runs++;
  });
  load(store, response);
  stop();
  return runs - 1;
}

function responseWith(courierCount: number): string {
  return JSON.stringify({ data: Array.from({ length: COUNT }, (_, index) => resource(index, courierCount)) });
}

function loadFigure(name: string, response: string): Figure {
  const value = timeRatio(
    () => load(emptyStore(), response),
    () => JSON.parse(response),
  );

  // Loading includes the parse.
  return { name, value, budget: 5, atLeast: 1, unit: '× JSON.parse' };
}

export function measure(): Figure[] {
  const [response, responseWithLists] = [responseWith(0), responseWith(3)];
  const heapPerRecord = retainedBytes(() => load(emptyStore(), response)) / COUNT / 1024;

  return [
    // A record's 24 slots alone take 0.19 KB.
    { name: 'store: heap for each record', value: heapPerRecord, budget: 1.5, atLeast: 0.19, unit: 'KB' },
    loadFigure('store: load and read 10,000 resources', response),
    loadFigure('store: the same, each with a to-many of three that has an inverse', responseWithLists),
    {
      name: 'store: observers told of the same response',
      value: notificationsOnRepeat(load(emptyStore(), responseWithLists), responseWithLists),
      budget: 0,
      unit: 'runs',
    },
  ];
}
