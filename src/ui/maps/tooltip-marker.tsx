import { type ReactNode, useRef, useState } from 'react';
import { MapLinkTooltip } from './map-link-tooltip';
import { MapMarker, type MapMarkerProps } from './map-marker';
import { MapPin } from './map-pin';

interface TooltipMarkerProps extends MapMarkerProps {
  /** Shown in the tooltip, beneath the title. */
  details?: ReactNode;
  /** Holds until the user opens or closes it. */
  isTooltipOpen?: boolean;
}

/** A marker whose click tells more, and offers directions to it. */
export function TooltipMarker({
  details,
  isTooltipOpen,
  children = <MapPin />,
  ...marker
}: TooltipMarkerProps) {
  const pin = useRef<HTMLDivElement>(null);
  const [isOpenByChoice, setIsOpenByChoice] = useState<boolean>();

  function open() {
    setIsOpenByChoice(true);
    marker.onClick?.();
  }

  return (
    <MapMarker {...marker} onClick={open}>
      <div ref={pin}>{children}</div>

      {(isOpenByChoice ?? isTooltipOpen) && (
        <MapLinkTooltip
          position={marker.position}
          title={marker.title}
          anchor={pin}
          onClose={() => setIsOpenByChoice(false)}
        >
          {details}
        </MapLinkTooltip>
      )}
    </MapMarker>
  );
}
