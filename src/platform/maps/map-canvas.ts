import type { Bounds, LatLng } from './geometry';

export type MapType = 'roadmap' | 'satellite' | 'hybrid' | 'terrain';

export interface MapOptions {
  center: LatLng;
  zoom: number;
  onClick?: (point: LatLng) => void;

  /** Only Google has these. */
  mapType?: MapType;
  onMapTypeChange?: (type: MapType) => void;
  showsTraffic?: boolean;
}

export interface MarkerOptions {
  position: LatLng;
  /** The middle of its bottom edge stands on the position. */
  content: HTMLElement;
  /** The marker's name for screen readers, and its tooltip. */
  title: string;
  /** Makes it a button. Its clicks do not reach the map. */
  onClick?: () => void;
  /** Makes it draggable. */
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
  /** A literal colour, not a CSS variable. */
  color: string;
  weight: number;
  opacity: number;
  onClick?: () => void;
  /** Told only of a line that can be clicked. */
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

/** Pixels left free around fitted bounds, so that a marker on their edge shows whole. */
export const FIT_PADDING = 48;

/** Fitting a single point would otherwise zoom in until there is nothing to see. */
export const MAX_FIT_ZOOM = 17;
