import { SiteMarker } from '@features/hauling/maps/site-marker';
import { compact, type Maybe } from '@lib/values/presence';
import { boundsOf, latLngOfSite } from '@platform/maps/geometry';
import { MapLine } from '@ui/maps/map-line';
import { MapView } from '@ui/maps/map-view';
import { cn } from '@ui/theme/cn';
import { computed } from 'mobx';
import { observer } from 'mobx-react-lite';
import { type ReactNode, useMemo } from 'react';
import type { Movement } from './driver-day-movement';
import { type Sample, trackOf } from './track';

const HIGHLIGHT_COLOR = '#ea580c';

interface MovementMapProps {
  movement: Movement;
  /** The part of the track to highlight. Pass the same list in each render. */
  highlighted?: Maybe<readonly Sample[]>;
  className?: string;
  /** More markers. */
  children?: ReactNode;
}

/** Shows a truck's track and its sites on a map. The line has gaps where positions are missing. */
export const MovementMap = observer(function MovementMap(props: MovementMapProps) {
  const { movement, highlighted } = props;
  const track = useMemo(() => computed(() => trackOf(movement)), [movement]).get();
  const { jobSite, materialSites } = movement;
  const places = compact([jobSite, ...materialSites].map(latLngOfSite));

  return (
    <MapView
      label="The driver's track"
      bounds={boundsOf([...track.samples, ...places], 0.005)}
      className={cn('h-72', props.className)}
    >
      {track.fragments.map((path, index) => (
        <MapLine key={index} path={path} weight={3} opacity={highlighted ? 0.35 : 0.8} />
      ))}
      {highlighted && <MapLine path={highlighted} color={HIGHLIGHT_COLOR} weight={5} opacity={1} />}

      {jobSite && <SiteMarker site={jobSite} icon="job-site" />}
      {materialSites.map((site) => (
        <SiteMarker key={site.id} site={site} icon="material-site" />
      ))}
      {props.children}
    </MapView>
  );
});
