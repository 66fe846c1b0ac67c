import { SUPPORTED_COUNTRY_CODES } from '@lib/constants/supported-country-codes';
import { Configuration } from '@platform/configuration/configuration';
import type { LatLng } from '../geometry';
import type { MapCanvas, MapOptions } from '../map-canvas';
import { Maps, type GeocodeRequest, type Place, type PlaceSuggestion } from '../maps';

// Our markers work only on a map with an id. This is Google's id for maps without a style of their own.
const DEFAULT_MAP_ID = 'DEMO_MAP_ID';

/** Google accepts no larger radius. */
const BIAS_METERS = 50_000;

export class GoogleMaps extends Maps {
  #hasOptions = false;

  async createMap(element: HTMLElement, options: MapOptions): Promise<MapCanvas> {
    const [{ GoogleCanvas }] = await Promise.all([
      import('./google-canvas'),
      this.#library('maps'),
      this.#library('marker'),
    ]);

    const { googleMapId, googlePlainMapId } = this.use(Configuration).maps ?? {};
    const mapId = (options.hidesPlaces && googlePlainMapId) || googleMapId || DEFAULT_MAP_ID;

    return new GoogleCanvas(element, options, mapId);
  }

  async geocode(request: GeocodeRequest): Promise<Place[]> {
    const { Geocoder } = await this.#library('geocoding');

    try {
      return (await new Geocoder().geocode(request)).results.map(placeOf);
    } catch (error) {
      if ((error as { code?: string }).code === 'ZERO_RESULTS') return [];
      throw error;
    }
  }

  async searchPlaces(input: string, near?: LatLng | null): Promise<PlaceSuggestion[]> {
    const { AutocompleteSuggestion } = await this.#library('places');
    const { suggestions } = await AutocompleteSuggestion.fetchAutocompleteSuggestions({
      input,
      includedRegionCodes: [...SUPPORTED_COUNTRY_CODES],
      ...(near && { locationBias: { center: near, radius: BIAS_METERS } }),
    });

    return suggestions.flatMap(({ placePrediction: prediction }) =>
      prediction ? { placeId: prediction.placeId, description: prediction.text.text } : [],
    );
  }

  async getMaxZoom(point: LatLng): Promise<number> {
    const { MaxZoomService } = await this.#library('maps');

    try {
      return (await new MaxZoomService().getMaxZoomAtLatLng(point)).zoom;
    } catch (cause) {
      throw new Error('Unable to get zoom info', { cause });
    }
  }

  async #library<Name extends keyof google.maps.ImportLibraryMap>(name: Name) {
    const { importLibrary, setOptions } = await import('@googlemaps/js-api-loader');

    if (!this.#hasOptions) setOptions({ key: this.use(Configuration).maps?.googleKey });
    this.#hasOptions = true;

    return importLibrary(name);
  }
}

function placeOf(result: google.maps.GeocoderResult): Place {
  return {
    placeId: result.place_id,
    formattedAddress: result.formatted_address,
    location: result.geometry.location.toJSON(),
    viewport: result.geometry.viewport.toJSON(),
    postalCode:
      result.address_components.find(({ types }) => types.includes('postal_code'))?.long_name ?? null,
  };
}
