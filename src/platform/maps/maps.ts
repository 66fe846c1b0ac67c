import { Service } from '@core/services/service';
import type { Bounds, LatLng } from './geometry';
import type { MapCanvas, MapOptions } from './map-canvas';

export interface Place {
  placeId: string;
  formattedAddress: string;
  location: LatLng;
  /** The view that suits it: a block for a street address, the whole area for a postal code. */
  viewport: Bounds;
  postalCode: string | null;
}

export interface PlaceSuggestion {
  placeId: string;
  description: string;
}

export type GeocodeRequest = { address: string } | { location: LatLng } | { placeId: string };

/** The map provider. Its library is fetched on first use. */
export abstract class Maps extends Service {
  abstract createMap(element: HTMLElement, options: MapOptions): Promise<MapCanvas>;

  /** Best match first; empty when nothing matches. */
  abstract geocode(request: GeocodeRequest): Promise<Place[]>;

  /** Completions of what is being typed, with places around `near` preferred. Geocode the chosen one by its `placeId`. */
  abstract searchPlaces(text: string, near?: LatLng | null): Promise<PlaceSuggestion[]>;

  /** The closest zoom level that has imagery at a point. */
  abstract getMaxZoom(point: LatLng): Promise<number>;
}
