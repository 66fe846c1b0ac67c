import { CrewRequirementsAlert } from '@features/crews/crew-day/crew-requirements-alert';
import type { Day } from '@lib/dates/day';
import { useState } from 'react';

export function Crews({ date }: { date: Day }) {
  const [isOpen, setIsOpen] = useState(false);

  return <CrewRequirementsAlert selectedDate={date} {...{ isOpen, setIsOpen }} />;
}
