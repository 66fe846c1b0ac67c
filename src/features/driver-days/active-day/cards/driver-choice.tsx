import { UserPicker } from '@features/record-controls/pickers/people-pickers';
import { useState } from 'react';

/** Lets an administrator look at somebody else's day. */
export function DriverChoice({
  blankLabel,
  onChange,
}: {
  blankLabel: string;
  onChange: (driverId: string | null) => void;
}) {
  const [driverId, setDriverId] = useState<string | null>(null);

  function choose(id: string | null) {
    setDriverId(id);
    onChange(id);
  }

  return (
    <div className="w-64 max-sm:w-full">
      <UserPicker
        label="Driver"
        isLabelHidden
        isClearable
        blankLabel={blankLabel}
        value={driverId}
        onChange={choose}
      />
    </div>
  );
}
