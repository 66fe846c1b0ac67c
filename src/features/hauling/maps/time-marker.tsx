import type { LatLng } from '@platform/maps/geometry';
import { LabelPin } from '@ui/maps/label-pin';
import { MapMarker } from '@ui/maps/map-marker';
import type { Tone } from '@ui/theme/tone';
import { useState } from 'react';

interface TimeMarkerProps {
  position: LatLng;
  /** The time as a text for the user. */
  time: string;
  tone?: Tone;
}

/** A point of a trail. A click shows when the truck was there. */
export function TimeMarker({ position, time, tone = 'blue' }: TimeMarkerProps) {
  const [isShowingTime, setIsShowingTime] = useState(false);

  return (
    <MapMarker
      position={position}
      title={time}
      zIndex={isShowingTime ? 1 : 0}
      onClick={() => setIsShowingTime(!isShowingTime)}
    >
      {isShowingTime ? (
        <LabelPin tone={tone}>{time}</LabelPin>
      ) : (
        <div data-tone={tone} className="grid size-6 translate-y-1/2 place-items-center">
          <span className="size-3 rounded-full border-2 border-white bg-tone shadow-card" />
        </div>
      )}
    </MapMarker>
  );
}
