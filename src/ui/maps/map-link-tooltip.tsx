import { useService } from '@core/services/use-service';
import type { LatLng } from '@platform/maps/geometry';
import { NavigationApps } from '@platform/maps/navigation-apps';
import { Btn } from '@ui/buttons/btn';
import { Popover } from '@ui/overlays/popover';
import type { ReactNode, RefObject } from 'react';

interface MapLinkTooltipProps {
  position: LatLng;
  title: string;
  /** The pin above which the tooltip opens. */
  anchor: RefObject<HTMLElement | null>;
  onClose: () => void;
  children?: ReactNode;
}

/** Says what a pin stands for, and opens its place in the user's navigation app. */
export function MapLinkTooltip({ position, title, anchor, onClose, children }: MapLinkTooltipProps) {
  const navigationApps = useService(NavigationApps);

  return (
    <Popover isOpen onOpenChange={onClose} triggerRef={anchor} placement="top" aria-label={title}>
      <div className="grid max-w-64 justify-items-start gap-2 p-3">
        <div>
          <p className="font-semibold">{title}</p>
          <div className="text-ink-muted">{children}</div>
        </div>

        <Btn
          size="sm"
          icon="location-arrow"
          onClick={() => navigationApps.openInMap(position.lat, position.lng)}
        >
          Open in Map
        </Btn>
      </div>
    </Popover>
  );
}
