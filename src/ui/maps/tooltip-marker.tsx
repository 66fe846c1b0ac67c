import { type ReactNode, useRef, useState } from 'react';
import { MapLinkTooltip } from './map-link-tooltip';
import { MapMarker, type MapMarkerProps } from './map-marker';
import { MapPin } from './map-pin';

interface TooltipMarkerProps extends MapMarkerProps {
  /** Shown in the tooltip, beneath the title. */
  details?: ReactNode;
  /** Whether the tooltip is open at first, until the user opens or closes it. */
  isTooltipOpen?: boolean;
}

/** A marker that opens a tooltip with details and directions. */
export function TooltipMarker({
  details,
  isTooltipOpen,
  children = <MapPin />,
  ...marker
}: TooltipMarkerProps) {
  const pin = useRef<HTMLDivElement>(null);
  const [isOpenByUser, setIsOpenByUser] = useState<boolean>();

  function open() {
    setIsOpenByUser(true);
    marker.onClick?.();
  }

  return (
    <MapMarker {...marker} onClick={open}>
      <div ref={pin}>{children}</div>

      {(isOpenByUser ?? isTooltipOpen) && (
        <MapLinkTooltip
          position={marker.position}
          title={marker.title}
          anchor={pin}
          onClose={() => setIsOpenByUser(false)}
        >
          {details}
        </MapLinkTooltip>
      )}
    </MapMarker>
  );
}
