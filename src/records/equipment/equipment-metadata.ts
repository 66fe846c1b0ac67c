import { MetadataService } from '@data/caches/metadata-service';
import { inZone } from '@lib/dates/instant';
import { readersZone } from '@lib/dates/zone';
import { range } from '@lib/lists/range';
import { Clock } from '@platform/clock/clock';

const FIRST_MODEL_YEAR = 1970;

type ModelsByManufacturer = Readonly<Record<string, readonly string[]>>;

/** The options for the fields of the equipment form. */
export class EquipmentMetadata extends MetadataService {
  readonly modelName = 'equipment';

  get modelsByManufacturer(): ModelsByManufacturer {
    return (this.meta['models-by-manufacturer'] ?? {}) as ModelsByManufacturer;
  }

  get yearOptions(): string[] {
    const clock = this.use(Clock);

    return range(FIRST_MODEL_YEAR, inZone(clock.now(), readersZone(clock)).year).map(String);
  }
}
