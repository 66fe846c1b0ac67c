import { tracked } from '@core/reactive/tracked';
import { Service } from '@core/services/service';

/**
 * The minutes from which the charts calculate how busy a plant is. The user can change them. They hold for all plants and days,
 * until the page is reloaded.
 */
export class PlantViewSettings extends Service {
  /** The chart warns if a truck comes at least this often. */
  @tracked accessor truckFrequencyThreshold = 5;
  @tracked accessor truckFrequencyTimeWindow = 30;
  @tracked accessor siloPressureTimeWindow = 30;
  /** How long before its first load a mix already takes a silo. */
  @tracked accessor siloPressurePreBufferMinutes = 60;
  /** How long after its last load a mix still takes a silo. */
  @tracked accessor siloPressurePostBufferMinutes = 60;
}
