import { tracked } from '@core/reactive/tracked';
import type { Flow } from '@core/tasks/run';
import { task } from '@core/tasks/task';
import { ViewState } from '@core/views/view-state';
import { saveValues } from '@data/persistence/save-values';
import { Tries } from '@data/persistence/tries';
import { Store } from '@data/store/store';
import { Clock } from '@platform/clock/clock';
import { FlashMessages } from '@platform/flash/flash-messages';
import { type AddressedSite, type Coordinates, latLngOf, type Point } from '@platform/maps/geometry';
import { EquipmentLocation } from '@records/equipment/equipment-location';
import { CurrentPosition, PositionError } from '@session/location/current-position';
import { SessionUser } from '@session/user/session-user';
import { followUp } from '@ui/forms/follow-up';

export interface EquipmentLocationProps {
  equipmentId: string;
  /** The map opens at this site. */
  jobSite?: AddressedSite | null;
  afterSave?: () => void;
}

export class EquipmentLocationReport extends ViewState<EquipmentLocationProps> {
  /** The chosen point, until it is saved. */
  @tracked accessor coordinates: Coordinates | null = null;
  @tracked accessor stored: Coordinates | null = null;
  private readonly tries = new Tries();

  get latLngValid(): boolean {
    return latLngOf(this.coordinates) !== null;
  }

  get center(): Point {
    const { jobSite } = this.props;

    return (
      this.coordinates ??
      this.stored ?? { latitude: jobSite?.addressLatitude, longitude: jobSite?.addressLongitude }
    );
  }

  readonly useCurrentLocationTask = task(this, { policy: 'drop' }, function* (): Flow {
    try {
      this.coordinates = yield* this.use(CurrentPosition).locate();
    } catch (failure) {
      if (!(failure instanceof PositionError)) throw failure;
      this.use(FlashMessages).warning('Not able to obtain your current location.');
    }
  });

  /** If the server refuses, the chosen point stays, so that the user can try again. */
  readonly saveEquipmentLocationTask = task(
    this,
    { policy: 'drop', captureErrors: true },
    function* (): Flow {
      const { coordinates } = this;
      const { equipmentId, afterSave } = this.props;
      if (!coordinates || !this.latLngValid) return;

      yield* this.tries.run(() =>
        saveValues(this.use(Store).create('equipment-location-event'), {
          equipmentId,
          eventLatitude: String(coordinates.latitude),
          eventLongitude: String(coordinates.longitude),
          eventAt: this.use(Clock).now(),
          updatedById: this.use(SessionUser).userId,
          provenance: 'map',
        }),
      );

      this.stored = coordinates;
      this.coordinates = null;
      afterSave?.();

      yield* followUp(this, () =>
        this.use(EquipmentLocation).fetchEquipmentLastKnownLocationEstimateTask.perform([equipmentId]),
      );
    },
  );
}
