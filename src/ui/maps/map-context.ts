import type { MapCanvas } from '@platform/maps/map-canvas';
import { createContext, use } from 'react';

export const MapContext = createContext<MapCanvas | null>(null);

/** Returns the map around this view. */
export function useMap(): MapCanvas {
  const map = use(MapContext);
  if (!map) throw new Error('This view is rendered outside a MapView');
  return map;
}
