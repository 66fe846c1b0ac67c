import type { Maybe } from '@lib/values/presence';
import { type AddressedSite, latLngOfSite } from '@platform/maps/geometry';
import { Icon, type IconSource } from '@ui/icons/icon';
import { LabelPin } from '@ui/maps/label-pin';
import { MapPin } from '@ui/maps/map-pin';
import { TooltipMarker } from '@ui/maps/tooltip-marker';
import { observer } from 'mobx-react-lite';

export interface MarkedSite extends AddressedSite {
  name?: Maybe<string>;
  address?: Maybe<string>;
}

interface SiteMarkerProps {
  site: MarkedSite;
  icon: IconSource;
  /** Whether a shift begins at this site. */
  isStartSite?: boolean;
}

/** Marks a site on the map. A site without coordinates shows nothing. */
export const SiteMarker = observer(function SiteMarker({ site, icon, isStartSite }: SiteMarkerProps) {
  const position = latLngOfSite(site);
  if (!position) return null;

  return (
    <TooltipMarker position={position} title={site.name ?? 'Site'} details={site.address}>
      {isStartSite ? (
        <LabelPin>
          <Icon name={icon} size="sm" /> Start
        </LabelPin>
      ) : (
        <MapPin>
          <Icon name={icon} />
        </MapPin>
      )}
    </TooltipMarker>
  );
});
