import type { LineOptions } from '@platform/maps/map-canvas';
import { useEffect, useEffectEvent } from 'react';
import { useMap } from './map-context';

type MapLineProps = Pick<LineOptions, 'path'> & Partial<LineOptions>;

/** Draws a route or a trail. It is drawn again for each new `path`, so keep the same list between renders. */
export function MapLine({ path, color = '#4c6ae0', weight = 4, opacity = 0.85, ...handlers }: MapLineProps) {
  const map = useMap();
  const isClickable = Boolean(handlers.onClick);
  const onClick = useEffectEvent(() => handlers.onClick?.());
  const onHover = useEffectEvent((isHovered: boolean) => handlers.onHover?.(isHovered));

  useEffect(() => {
    const line = map.addLine({ path, color, weight, opacity, ...(isClickable && { onClick, onHover }) });

    return () => {
      line.remove();
    };
  }, [map, path, color, weight, opacity, isClickable]);

  return null;
}
