/// <reference types="google.maps" />
import type { Bounds, LatLng } from '../geometry';
import {
  FIT_PADDING,
  MAX_FIT_ZOOM,
  type Line,
  type LineOptions,
  type MapCanvas,
  type MapOptions,
  type MapType,
  type Marker,
  type MarkerOptions,
  SingleClicks,
} from '../map-canvas';

/** Load Google's libraries "maps" and "marker" first. */
export class GoogleCanvas implements MapCanvas {
  readonly #map: google.maps.Map;
  readonly #clicks: SingleClicks;

  constructor(element: HTMLElement, options: MapOptions, mapId: string) {
    const { center, zoom, mapType = 'roadmap', showsTraffic, onClick, onMapTypeChange } = options;
    const map = new google.maps.Map(element, {
      center,
      zoom,
      mapId,
      mapTypeId: mapType,
      clickableIcons: false,
      streetViewControl: !options.hidesStreetView,
      colorScheme: element.closest('[data-theme="dark"]') ? 'DARK' : 'LIGHT',
    });
    this.#map = map;

    if (showsTraffic) new google.maps.TrafficLayer().setMap(map);

    this.#clicks = new SingleClicks(onClick);
    map.addListener(
      'click',
      ({ latLng }: google.maps.MapMouseEvent) => latLng && this.#clicks.click(latLng.toJSON()),
    );
    map.addListener('dblclick', this.#clicks.cancel);
    map.addListener('maptypeid_changed', () => onMapTypeChange?.(map.getMapTypeId() as MapType));
  }

  get zoom(): number {
    return this.#map.getZoom() ?? 0;
  }

  setCenter(center: LatLng): void {
    this.#map.setCenter(center);
  }

  setZoom(zoom: number): void {
    this.#map.setZoom(zoom);
  }

  fitBounds(bounds: Bounds): void {
    this.#map.fitBounds(bounds, FIT_PADDING);
    google.maps.event.addListenerOnce(this.#map, 'idle', () =>
      this.setZoom(Math.min(this.zoom, MAX_FIT_ZOOM)),
    );
  }

  addMarker({ position, content, title, onClick, onDragEnd }: MarkerOptions): Marker {
    const marker = new google.maps.marker.AdvancedMarkerElement({
      map: this.#map,
      position,
      title,
      gmpClickable: Boolean(onClick),
      gmpDraggable: Boolean(onDragEnd),
    });
    marker.append(content);

    if (onClick) marker.addEventListener('gmp-click', onClick);
    marker.addListener(
      'dragend',
      ({ latLng }: google.maps.MapMouseEvent) => latLng && onDragEnd?.(latLng.toJSON()),
    );

    return {
      setPosition: (point) => (marker.position = point),
      setTitle: (text) => (marker.title = text),
      setZIndex: (zIndex) => (marker.zIndex = zIndex),
      remove: () => (marker.map = null),
    };
  }

  addLine({ path, color, weight, opacity, onClick, onHover }: LineOptions): Line {
    const line = new google.maps.Polyline({
      map: this.#map,
      path: [...path],
      strokeColor: color,
      strokeWeight: weight,
      strokeOpacity: opacity,
      clickable: Boolean(onClick),
    });
    if (onClick) line.addListener('click', onClick);
    if (onHover) {
      line.addListener('mouseover', () => onHover(true));
      line.addListener('mouseout', () => onHover(false));
    }

    return { remove: () => line.setMap(null) };
  }

  destroy(): void {
    this.#clicks.cancel();
    google.maps.event.clearInstanceListeners(this.#map);
    this.#map.getDiv().replaceChildren();
  }
}
