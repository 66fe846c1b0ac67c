import 'leaflet/dist/leaflet.css';
import './leaflet-canvas.css';
import type { MapSettings } from '@platform/configuration/configuration';
import * as L from 'leaflet';
import type { Bounds, LatLng } from '../geometry';
import {
  FIT_PADDING,
  MAX_FIT_ZOOM,
  type Line,
  type LineOptions,
  type MapCanvas,
  type MapOptions,
  type Marker,
  type MarkerOptions,
  SingleClicks,
} from '../map-canvas';

type TileSettings = Pick<MapSettings, 'tileUrl' | 'tileAttribution'> & { maxZoom: number };

export class LeafletCanvas implements MapCanvas {
  readonly #map: L.Map;
  readonly #resizes: ResizeObserver;
  readonly #clicks: SingleClicks;
  #isDropping = false;

  constructor(element: HTMLElement, { center, zoom, onClick }: MapOptions, tiles: TileSettings) {
    const { tileUrl, tileAttribution: attribution, maxZoom } = tiles;
    const map = L.map(element, {
      center,
      zoom,
      maxZoom,
      attributionControl: false,
      scrollWheelZoom: false,
      // Leaflet throws if a map is removed during a zoom animation.
      zoomAnimation: false,
    });
    this.#map = map;

    if (tileUrl) {
      // Some tile servers refuse a request that does not say from which site it comes.
      const referrerPolicy = 'strict-origin-when-cross-origin';
      const layer = L.tileLayer(tileUrl, { attribution, maxZoom, referrerPolicy }).addTo(map);

      // Without a connection the ground stays plain, and owes nobody a mention.
      layer.once('tileload', () => L.control.attribution({ prefix: false }).addTo(map));
    }
    L.control.scale({ metric: false }).addTo(map);

    this.#clicks = new SingleClicks(onClick);
    map.on('click', ({ latlng }) => this.#isDropping || this.#clicks.click(pointOf(latlng)));
    map.on('dblclick', this.#clicks.cancel);

    // The wheel scrolls the page. It zooms the map only after the user has clicked the map.
    map.on('focus', () => map.scrollWheelZoom.enable());
    map.on('blur', () => map.scrollWheelZoom.disable());

    this.#resizes = new ResizeObserver(() => map.invalidateSize());
    this.#resizes.observe(element);
  }

  get zoom(): number {
    return this.#map.getZoom();
  }

  setCenter(center: LatLng): void {
    this.#map.panTo(center, { animate: false });
  }

  setZoom(zoom: number): void {
    this.#map.setZoom(zoom);
  }

  fitBounds({ north, south, east, west }: Bounds): void {
    const corners = L.latLngBounds([south, west], [north, east]);

    // The map may not know its new size yet.
    this.#map.invalidateSize();
    this.#map.fitBounds(corners, {
      padding: [FIT_PADDING, FIT_PADDING],
      maxZoom: MAX_FIT_ZOOM,
      animate: false,
    });
  }

  addMarker({ position, content, title, onClick, onDragEnd }: MarkerOptions): Marker {
    const marker = L.marker(position, {
      icon: L.divIcon({ html: content, className: 'map-marker', iconSize: undefined }),
      keyboard: Boolean(onClick),
      draggable: Boolean(onDragEnd),
    }).addTo(this.#map);

    marker.on('click', () => onClick?.());
    marker.on('keypress', ({ originalEvent }) => ['Enter', ' '].includes(originalEvent.key) && onClick?.());
    marker.on('dragend', () => {
      // If the marker is dropped on another one, the browser also sends a click to the map. Ignore that click.
      this.#isDropping = true;
      setTimeout(() => (this.#isDropping = false));

      onDragEnd?.(pointOf(marker.getLatLng()));
    });

    const setTitle = (text: string) => marker.getElement()?.setAttribute('title', text);
    setTitle(title);

    return {
      setTitle,
      setPosition: (point) => marker.setLatLng(point),
      // Leaflet adds the marker's position in pixels to this number, so it must be much larger.
      setZIndex: (zIndex) => marker.setZIndexOffset(zIndex * 10_000),
      remove: () => marker.remove(),
    };
  }

  addLine({ path, onClick, onHover, ...style }: LineOptions): Line {
    const line = L.polyline([...path], {
      ...style,
      interactive: Boolean(onClick),
      bubblingMouseEvents: false,
    });
    line.on({ click: () => onClick?.(), mouseover: () => onHover?.(true), mouseout: () => onHover?.(false) });
    line.addTo(this.#map);

    return { remove: () => line.remove() };
  }

  destroy(): void {
    this.#clicks.cancel();
    this.#resizes.disconnect();
    this.#map.remove();
  }
}

/** If the user has moved the map around the world, Leaflet returns longitudes above 180°. This returns the usual ones. */
function pointOf(latLng: L.LatLng): LatLng {
  const { lat, lng } = latLng.wrap();
  return { lat, lng };
}
