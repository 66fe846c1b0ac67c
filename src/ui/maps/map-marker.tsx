import type { LatLng } from '@platform/maps/geometry';
import type { Marker } from '@platform/maps/map-canvas';
import { useEffect, useEffectEvent, useRef, useState, type ReactNode } from 'react';
import { createPortal } from 'react-dom';
import { useMap } from './map-context';
import { MapPin } from './map-pin';
import { useMoveAnimation } from './use-move-animation';

export interface MapMarkerProps {
  position: LatLng;
  title: string;
  zIndex?: number;
  onClick?: () => void;
  /** Called after the user has dragged the marker. Without it, the marker cannot be dragged. */
  onDragEnd?: (point: LatLng) => void;
  /** Lets the marker glide to each new position. Turn it off before the whole map moves. */
  isAnimated?: boolean;
  /** Called a second after `isAnimated` was switched off. */
  afterStopAnimation?: () => void;
  /** What marks the position. The middle of its bottom edge stands there. By default, a plain pin. */
  children?: ReactNode;
}

/** If only the position changes, the marker keeps its element, and no other marker is drawn again. */
export function MapMarker({
  position,
  title,
  zIndex = 0,
  isAnimated = false,
  children = <MapPin />,
  ...handlers
}: MapMarkerProps) {
  const map = useMap();
  const [content] = useState(() => document.createElement('div'));
  const marker = useRef<Marker>(null);

  const isClickable = Boolean(handlers.onClick);
  const isDraggable = Boolean(handlers.onDragEnd);
  const onClick = useEffectEvent(() => handlers.onClick?.());
  const onDragEnd = useEffectEvent((point: LatLng) => handlers.onDragEnd?.(point));
  const current = useEffectEvent(() => ({ position, title, zIndex }));

  useEffect(() => {
    const { zIndex: firstZIndex, ...options } = current();
    const added = map.addMarker({
      ...options,
      content,
      onClick: isClickable ? onClick : undefined,
      onDragEnd: isDraggable ? onDragEnd : undefined,
    });
    added.setZIndex(firstZIndex);
    marker.current = added;

    return () => {
      added.remove();
    };
  }, [map, content, isClickable, isDraggable]);

  const { lat, lng } = position;
  useEffect(() => {
    marker.current?.setPosition({ lat, lng });
  }, [lat, lng]);

  useEffect(() => {
    marker.current?.setTitle(title);
    marker.current?.setZIndex(zIndex);
  }, [title, zIndex]);

  useMoveAnimation(content, isAnimated, handlers.afterStopAnimation);

  return createPortal(children, content);
}
