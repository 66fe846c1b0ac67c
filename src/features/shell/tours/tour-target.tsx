import { useService } from '@core/services/use-service';
import { useTimeout } from '@ui/motion/use-timeout';
import { useScrollIntoView } from '@ui/scrolling/use-scroll-into-view';
import { cn } from '@ui/theme/cn';
import { observer } from 'mobx-react-lite';
import { type ReactNode, useEffect } from 'react';
import { UiTours } from './ui-tours';

const ROOM_ABOVE = 110;
const PAUSE_BEFORE_CLICK = 300;

interface Props {
  /** The abbreviation of the steps that explain this part. With "click:" in it, they press its first button. */
  abbreviation: string;
  /** The part is not to be seen, so it cannot be lit up. */
  isHidden?: boolean;
  children: ReactNode;
}

/** Wraps a part of a page that a tour can point at. */
export const TourTarget = observer(function TourTarget({ abbreviation, isHidden = false, children }: Props) {
  const tours = useService(UiTours);
  const tour = tours.currentUiTour;

  useEffect(() => tour?.setCurrentPageUiTourComponents(abbreviation), [tour, abbreviation]);

  const isLit =
    tours.isShowingTour &&
    !isHidden &&
    tour?.sortedUiTourComponentSteps[tours.currentStep]?.abbreviation === abbreviation;

  const box = useScrollIntoView<HTMLDivElement>({ when: isLit, offset: -ROOM_ABOVE });
  const click = () => box.current?.querySelector('button')?.click();
  useTimeout(click, isLit && abbreviation.includes('click:') ? PAUSE_BEFORE_CLICK : null);

  // The element stays, so that the part keeps its state, and has no box of its own until it is lit up.
  return (
    <div
      ref={box}
      className={cn(isLit ? 'rounded-card outline-2 outline-offset-4 outline-accent' : 'contents')}
    >
      {children}
    </div>
  );
});
