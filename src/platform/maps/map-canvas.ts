import type { Bounds, LatLng } from './geometry';

export type MapType = 'roadmap' | 'satellite' | 'hybrid' | 'terrain';

export interface MapOptions {
  center: LatLng;
  zoom: number;
  /** Not called for a double click, which zooms the map. */
  onClick?: (point: LatLng) => void;

  /** Only Google Maps has this setting. */
  mapType?: MapType;
  onMapTypeChange?: (type: MapType) => void;
  showsTraffic?: boolean;
  /** Leaves out transit and the names of places, if the deployment has a map id for that. */
  hidesPlaces?: boolean;
  /** Leaves out the button for street views. */
  hidesStreetView?: boolean;
}

export interface MarkerOptions {
  position: LatLng;
  /** The element that shows on the map. The middle of its lower edge is at the position. */
  content: HTMLElement;
  /** The marker's tooltip. Screen readers read it, too. */
  title: string;
  /** With this, the marker is a button. A click on it does not count as a click on the map. */
  onClick?: () => void;
  /** With this, users can drag the marker. */
  onDragEnd?: (point: LatLng) => void;
}

export interface Marker {
  setPosition(position: LatLng): void;
  setTitle(title: string): void;
  setZIndex(zIndex: number): void;
  remove(): void;
}

export interface LineOptions {
  path: readonly LatLng[];
  /** A colour such as "#336699". CSS variables do not work here. */
  color: string;
  weight: number;
  opacity: number;
  onClick?: () => void;
  /** Called only if the line also has `onClick`. */
  onHover?: (isHovered: boolean) => void;
}

export interface Line {
  remove(): void;
}

/** A map on the page. Google Maps and the local stand-in both implement this. */
export interface MapCanvas {
  readonly zoom: number;

  setCenter(center: LatLng): void;
  setZoom(zoom: number): void;
  fitBounds(bounds: Bounds): void;

  addMarker(options: MarkerOptions): Marker;
  addLine(options: LineOptions): Line;

  destroy(): void;
}

/** The space around fitted markers, in pixels. Without it, a marker at the edge would be cut off. */
export const FIT_PADDING = 48;

/** The closest zoom when the map fits its markers. Otherwise, a single marker would be shown far too close. */
export const MAX_FIT_ZOOM = 17;

/** How long a click waits for a second one. */
const DOUBLE_CLICK_MS = 300;

/** Holds back each click on a map until it cannot be the first half of a double click. Otherwise, zooming would also move a pin. */
export class SingleClicks {
  #waiting: ReturnType<typeof setTimeout> | undefined;

  constructor(private readonly onClick: MapOptions['onClick']) {}

  readonly click = (point: LatLng): void => {
    this.cancel();
    this.#waiting = setTimeout(() => this.onClick?.(point), DOUBLE_CLICK_MS);
  };

  /** Call this for a double click, and when the map is removed. */
  readonly cancel = (): void => clearTimeout(this.#waiting);
}
