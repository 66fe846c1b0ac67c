import { Service } from '@core/services/service';
import type { RecordOf } from '@core/store/record-types';
import type { Flow, Run } from '@core/tasks/run';
import { spawn } from '@core/tasks/spawn';
import { RecordList } from '@data/loading/record-list';
import { Store } from '@data/store/store';

export class UnitOptions extends Service {
  readonly unitsOfMeasure = new RecordList(this, 'unit-of-measure', {
    query: { include: 'service-types' },
    holds: () => true,
    orderBy: (unit) => unit.name,
  });

  readonly materialUnits = this.unitsOfMeasure.narrowed((unit) =>
    unit.serviceTypes.some(({ isMaterial }) => isMaterial),
  );

  readonly planDisplayUnits = this.unitsOfMeasure.narrowed((unit) => unit.isValidMetricForJobProductionPlan);

  /** The units that can be billed, such as the hour of transportation. */
  readonly billableUnits = new RecordList(this, 'service-type-unit-of-measure', {
    query: { include: 'service-type,unit-of-measure' },
    holds: () => true,
    orderBy: (unit) => unit.label,
  });

  /** Returns the ton, which is the default unit of materials. */
  loadTon(): Run<RecordOf<'unit-of-measure'> | undefined> {
    return spawn(this, function* (): Flow<RecordOf<'unit-of-measure'> | undefined> {
      return (yield* this.unitsOfMeasure.load()).find(({ isTon }) => isTon);
    });
  }

  /** Returns the type of service with this name, such as "Transportation". Asks the server only if the store does not have it. */
  findServiceType(name: string): Run<RecordOf<'service-type'> | undefined> {
    return spawn(this, function* (): Flow<RecordOf<'service-type'> | undefined> {
      const store = this.use(Store);
      const stored = store.peekAll('service-type').find((type) => type.name === name);

      return stored ?? (yield* store.query('service-type', { filter: { name } }))[0];
    });
  }
}
