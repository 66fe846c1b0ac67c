import { Service } from '@core/services/service';
import type { RecordOf } from '@core/store/record-types';
import type { Flow, Run } from '@core/tasks/run';
import { spawn } from '@core/tasks/spawn';
import { RecordList } from '@data/loading/record-list';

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

  /** The pairs of a service type and a unit that can be billed. */
  readonly billableUnits = new RecordList(this, 'service-type-unit-of-measure', {
    query: { include: 'service-type,unit-of-measure' },
    holds: () => true,
    orderBy: (unit) => unit.label,
  });

  /** The unit in which a material is counted unless another is chosen. */
  loadTon(): Run<RecordOf<'unit-of-measure'> | undefined> {
    return spawn(this, function* (): Flow<RecordOf<'unit-of-measure'> | undefined> {
      return (yield* this.unitsOfMeasure.load()).find(({ isTon }) => isTon);
    });
  }
}
