import { type ReactNode, useRef, useState } from 'react';
import { MapLinkTooltip } from './map-link-tooltip';
import { MapMarker, type MapMarkerProps } from './map-marker';
import { MapPin } from './map-pin';

interface TooltipMarkerProps extends MapMarkerProps {
  /** Shown in the tooltip, beneath the title. */
  details?: ReactNode;
}

/** A marker that opens a tooltip with details and directions. */
export function TooltipMarker({ details, children = <MapPin />, ...marker }: TooltipMarkerProps) {
  const pin = useRef<HTMLDivElement>(null);
  const [isOpen, setIsOpen] = useState(false);

  function open() {
    setIsOpen(true);
    marker.onClick?.();
  }

  return (
    <MapMarker {...marker} onClick={open}>
      <div ref={pin}>{children}</div>

      {isOpen && (
        <MapLinkTooltip
          position={marker.position}
          title={marker.title}
          anchor={pin}
          onClose={() => setIsOpen(false)}
        >
          {details}
        </MapLinkTooltip>
      )}
    </MapMarker>
  );
}
