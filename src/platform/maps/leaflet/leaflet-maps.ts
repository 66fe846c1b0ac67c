import { AccessToken } from '@platform/access-token/access-token';
import { Configuration } from '@platform/configuration/configuration';
import { Internet } from '@platform/network/internet';
import type { LatLng } from '../geometry';
import type { MapCanvas, MapOptions } from '../map-canvas';
import { Maps, type GeocodeRequest, type Place, type PlaceSuggestion } from '../maps';

const MAX_TILE_ZOOM = 19;

/** Maps without a Google key. Leaflet shows the configured tiles, or an empty background. The server finds addresses. */
export class LeafletMaps extends Maps {
  async createMap(element: HTMLElement, options: MapOptions): Promise<MapCanvas> {
    const { LeafletCanvas } = await import('./leaflet-canvas');
    return new LeafletCanvas(element, options, { ...this.use(Configuration).maps, maxZoom: MAX_TILE_ZOOM });
  }

  async geocode(request: GeocodeRequest): Promise<Place[]> {
    return await this.#find(queryFor(request));
  }

  async searchPlaces(text: string, near?: LatLng | null): Promise<PlaceSuggestion[]> {
    const places = await this.#find({ address: text, ...(near && { near: textOf(near) }) });
    return places.map(({ placeId, formattedAddress }) => ({ placeId, description: formattedAddress }));
  }

  async getMaxZoom(): Promise<number> {
    return MAX_TILE_ZOOM;
  }

  async #find(query: Record<string, string>): Promise<Place[]> {
    const { host } = this.use(Configuration);
    const address = `${host}/maps/places?${new URLSearchParams(query)}`;
    const headers = { Authorization: `Bearer ${this.use(AccessToken).value}` };

    return ((await this.use(Internet).fetchJson(address, { headers })) as { places: Place[] }).places;
  }
}

const textOf = ({ lat, lng }: LatLng) => `${lat},${lng}`;

function queryFor(request: GeocodeRequest): Record<string, string> {
  if ('address' in request) return { address: request.address };
  if ('placeId' in request) return { 'place-id': request.placeId };
  return { location: textOf(request.location) };
}
