import type { LinkTarget } from '@core/router/link-target';
import { initials } from '@lib/text/initials';
import type { Maybe } from '@lib/values/presence';
import { boundsOf, latLngOf } from '@platform/maps/geometry';
import { MapPin } from '@ui/maps/map-pin';
import { MapView } from '@ui/maps/map-view';
import { TooltipMarker } from '@ui/maps/tooltip-marker';
import { TextLink } from '@ui/navigation/text-link';
import { observer } from 'mobx-react-lite';

/** Without this margin, a single pin would fill the map. */
const MARGIN_DEGREES = 0.02;

interface Located {
  id: string;
  companyName: Maybe<string>;
  companyAddressFormatted: Maybe<string>;
  companyAddressLatitude: Maybe<string>;
  companyAddressLongitude: Maybe<string>;
}

interface OrganizationMapProps<Organization> {
  organizations: readonly Organization[];
  linkTo: (organization: Organization) => LinkTarget;
  className: string;
}

/** Shows a pin for each organization whose address has a position. */
export const OrganizationMap = observer(function OrganizationMap<Organization extends Located>(
  props: OrganizationMapProps<Organization>,
) {
  const { organizations, linkTo, className } = props;

  const pins = organizations.flatMap((organization) => {
    const { companyAddressLatitude: latitude, companyAddressLongitude: longitude } = organization;
    const position = latLngOf({ latitude, longitude });

    return position ? [{ organization, position }] : [];
  });
  const bounds = boundsOf(
    pins.map(({ position }) => position),
    MARGIN_DEGREES,
  );

  return (
    <MapView label="Addresses on the map" bounds={bounds} className={className}>
      {pins.map(({ organization, position }) => (
        <TooltipMarker
          key={organization.id}
          position={position}
          title={organization.companyName ?? ''}
          details={
            <>
              <p>{organization.companyAddressFormatted}</p>
              <TextLink {...linkTo(organization)}>Go to its page</TextLink>
            </>
          }
        >
          <MapPin>{initials(organization.companyName)}</MapPin>
        </TooltipMarker>
      ))}
    </MapView>
  );
});
