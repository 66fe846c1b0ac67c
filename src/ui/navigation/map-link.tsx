import { useService } from '@core/services/use-service';
import { isPresent } from '@lib/values/presence';
import { NavigationApps } from '@platform/maps/navigation-apps';
import type { ReactNode } from 'react';
import { Link } from 'react-aria-components';
import { Icon } from '../icons/icon';

export interface MapLinkProps {
  latitude: number | string | null | undefined;
  longitude: number | string | null | undefined;
  children: ReactNode;
}

/** Opens a place in the user's map. Without coordinates, it is plain text. */
export function MapLink({ latitude, longitude, children }: MapLinkProps) {
  const navigationApps = useService(NavigationApps);

  if (!isPresent(latitude) || !isPresent(longitude)) return children;

  return (
    <Link className="relative link" onPress={() => navigationApps.openInMap(latitude, longitude)}>
      <Icon name="map-marker" size="sm" className="mr-1 align-[-0.15em]" />
      {children}
    </Link>
  );
}
