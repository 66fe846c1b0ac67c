import type { Row } from '@demo/database/row';
import { seed } from '@demo/engine/seed';
import { groupToMap } from '@lib/lists/group-by';
import { driversOf } from '../people/members';
import { shiftsSeed } from '../shifts/shifts.seed';
import { addTractor, addTrailer, vehiclesSeed } from './vehicles.seed';

/** A driver takes a free trailer of the tendered class, with the tractor that pulls it; a trucker who runs short gets a spare rig. */
export const shiftRigsSeed = seed('shift-rigs', [shiftsSeed, vehiclesSeed], ({ db, calendar, random }) => {
  const shiftsByDriver = groupToMap(db.all('tender-job-schedule-shifts'), (shift) =>
    shift.one('seller-operations-contact'),
  );

  for (const trucker of db.all('truckers')) {
    const trailersByClass: Map<Row | undefined, Row[]> = groupToMap(trucker.many('trailers'), (trailer) =>
      trailer.one('trailer-classification'),
    );
    const usedCountByDayAndClass = new Map<string, number>();

    for (const driver of driversOf(trucker)) {
      for (const shift of shiftsByDriver.get(driver) ?? []) {
        const wanted = shift.one('lineup-trailer-classification');
        const key = `${calendar.dayOf(shift.text('start-at'))}/${wanted?.id}`;
        const usedCount = usedCountByDayAndClass.get(key) ?? 0;
        const trailers: Row[] = trailersByClass.get(wanted) ?? [];

        if (usedCount === trailers.length)
          trailers.push(addTrailer(trucker, wanted, addTractor(trucker, random)));
        trailersByClass.set(wanted, trailers);
        usedCountByDayAndClass.set(key, usedCount + 1);
        shift.set({ trailer: trailers[usedCount], tractor: trailers[usedCount]?.one('tractor') });
      }
    }
  }
});
