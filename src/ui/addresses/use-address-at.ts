import { useService } from '@core/services/use-service';
import { useComputedTask } from '@core/views/use-computed-task';
import { GoogleMapsService } from '@data/directions/google-maps-service';
import type { Maybe } from '@lib/values/presence';
import type { Point } from '@platform/maps/geometry';

/** Returns the address at a point. It is null while the lookup runs, and if it fails. */
export function useAddressAt(point: Maybe<Point>): string | null {
  const maps = useService(GoogleMapsService);

  const { value: address } = useComputedTask(
    { latitude: point?.latitude, longitude: point?.longitude },
    (wanted) => maps.getReverseGeocode(wanted),
  ).current;

  return address ?? null;
}
