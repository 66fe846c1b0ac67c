import { useService } from '@core/services/use-service';
import { type Bounds, type LatLng, latLngOf } from '@platform/maps/geometry';
import type { MapCanvas, MapOptions, MapType } from '@platform/maps/map-canvas';
import { Maps } from '@platform/maps/maps';
import { NavHierarchy } from '@session/navigation/nav-hierarchy';
import { useEffect, useEffectEvent, useRef, useState, type ReactNode } from 'react';
import { Btn } from '../buttons/btn';
import { useMeasure } from '../layout/use-measure';
import { Spinner } from '../loading/spinner';
import { cn } from '../theme/cn';
import { MapContext } from './map-context';

const MIDDLE_OF_THE_COUNTRY = { lat: 39.83, lng: -98.58 };
const DEFAULT_ZOOM = 8;

interface MapViewProps extends Partial<MapOptions> {
  /** Describes the map for screen readers. */
  label: string;
  /** The area to show. It takes precedence over `center` and `zoom`. */
  bounds?: Bounds | null;
  onLoad?: (map: MapCanvas) => void;
  className?: string;
  /** The `MapMarker`s and `MapLine`s on the map. */
  children?: ReactNode;
}

/**
 * A map. It moves when its width, `center`, `zoom` or `bounds` changes. Otherwise, it stays where the user has moved it. Without an
 * area to show, it opens at the branch.
 */
export function MapView({ label, className, children, ...props }: MapViewProps) {
  const { holder, map, hasFailed, retry } = useMapCanvas(props);
  const { lat, lng } = props.center ?? {};
  const { north, south, east, west } = props.bounds ?? {};
  const { zoom } = props;

  // If a hidden map appears or a phone is turned, the bounds must be fitted again.
  const [frame, width] = useMeasure((element) => element.clientWidth);

  const hasBounds = north !== undefined;

  useEffect(() => {
    if (!hasBounds && lat !== undefined && lng !== undefined) map?.setCenter({ lat, lng });
  }, [map, hasBounds, lat, lng]);

  useEffect(() => {
    if (!hasBounds && zoom !== undefined) map?.setZoom(zoom);
  }, [map, hasBounds, zoom]);

  useEffect(() => {
    if (north === undefined || south === undefined || east === undefined || west === undefined) return;
    map?.fitBounds({ north, south, east, west });
  }, [map, north, south, east, west, width]);

  return (
    <section
      ref={frame}
      aria-label={label}
      data-keeps-drags
      className={cn('relative isolate grid h-80 place-items-center overflow-hidden bg-sunken', className)}
    >
      <div ref={holder} className="absolute inset-0" />

      {map && <MapContext value={map}>{children}</MapContext>}
      {!map && !hasFailed && <Spinner label="Loading the map" className="text-ink-subtle" />}
      {hasFailed && (
        <div role="alert" className="relative grid justify-items-center gap-3 text-ink-muted">
          The map could not be loaded.
          <Btn onClick={retry}>Try Again</Btn>
        </div>
      )}
    </section>
  );
}

function useMapCanvas(props: Omit<MapViewProps, 'label'>) {
  const maps = useService(Maps);
  const { branchCenter } = useService(NavHierarchy);
  const holder = useRef<HTMLDivElement>(null);
  const [map, setMap] = useState<MapCanvas | null>(null);
  const [hasFailed, setHasFailed] = useState(false);

  const onLoad = useEffectEvent((loaded: MapCanvas) => props.onLoad?.(loaded));
  const onClick = useEffectEvent((point: LatLng) => props.onClick?.(point));
  const onMapTypeChange = useEffectEvent((type: MapType) => props.onMapTypeChange?.(type));
  const firstView = useEffectEvent(() => ({
    center: props.center ?? latLngOf(branchCenter) ?? MIDDLE_OF_THE_COUNTRY,
    zoom: props.zoom ?? DEFAULT_ZOOM,
    mapType: props.mapType,
    showsTraffic: props.showsTraffic,
    hidesPlaces: props.hidesPlaces,
    hidesStreetView: props.hidesStreetView,
  }));

  useEffect(() => {
    if (hasFailed) return;

    // Each map gets its own element, because an earlier map may still be loading into the holder.
    const element = document.createElement('div');
    element.style.height = '100%';
    holder.current?.append(element);

    let isWanted = true;
    let canvas: MapCanvas | undefined;

    maps.createMap(element, { ...firstView(), onClick, onMapTypeChange }).then(
      (created) => {
        if (!isWanted) return created.destroy();

        canvas = created;
        setMap(created);
        onLoad(created);
      },
      () => isWanted && setHasFailed(true),
    );

    return () => {
      isWanted = false;
      setMap(null);
      canvas?.destroy();
      element.remove();
    };
  }, [maps, hasFailed]);

  return { holder, map, hasFailed, retry: () => setHasFailed(false) };
}
