import type { Maybe } from '@lib/values/presence';
import { MapLink } from '@ui/navigation/map-link';
import { observer } from 'mobx-react-lite';

export interface LinkedSite {
  name: Maybe<string>;
  address?: Maybe<string>;
  addressLatitude: Maybe<string>;
  addressLongitude: Maybe<string>;
}

/** Links a site to a map app, and shows its address. */
export const LocationLink = observer(function LocationLink({ site }: { site: LinkedSite }) {
  return (
    <span className="block min-w-0 wrap-anywhere">
      <MapLink latitude={site.addressLatitude} longitude={site.addressLongitude}>
        {site.name ?? 'Unnamed site'}
      </MapLink>
      {site.address && <span className="block text-[0.8125rem] text-ink-muted">{site.address}</span>}
    </span>
  );
});
