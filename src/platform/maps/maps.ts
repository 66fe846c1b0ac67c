import { Service } from '@core/services/service';
import type { Bounds, LatLng } from './geometry';
import type { MapCanvas, MapOptions } from './map-canvas';

export interface Place {
  placeId: string;
  formattedAddress: string;
  location: LatLng;
  /** The area to show: a block for a street address, or a whole town for a postal code. */
  viewport: Bounds;
  postalCode: string | null;
}

export interface PlaceSuggestion {
  placeId: string;
  description: string;
}

export type GeocodeRequest = { address: string } | { location: LatLng } | { placeId: string };

/** Finds places and draws maps. The library is loaded at its first use. */
export abstract class Maps extends Service {
  abstract createMap(element: HTMLElement, options: MapOptions): Promise<MapCanvas>;

  /** Returns the best match first. Empty if nothing matches. */
  abstract geocode(request: GeocodeRequest): Promise<Place[]>;

  /**
   * Returns suggestions while the user types. Places close to `near` come first. To get the position of the chosen one,
   * call `geocode` with its `placeId`.
   */
  abstract searchPlaces(text: string, near?: LatLng | null): Promise<PlaceSuggestion[]>;

  /** Returns the closest zoom level that has aerial images at this point. */
  abstract getMaxZoom(point: LatLng): Promise<number>;
}
