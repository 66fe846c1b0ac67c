import { useService } from '@core/services/use-service';
import { useTimeout } from '@ui/motion/use-timeout';
import type { PagePartProps } from '@ui/page/page-part';
import { useScrollIntoView } from '@ui/scrolling/use-scroll-into-view';
import { cn } from '@ui/theme/cn';
import { observer } from 'mobx-react-lite';
import { type ReactNode, useEffect } from 'react';
import type { TourPart } from './tour-parts';
import { UiTours } from './ui-tours';

const ROOM_ABOVE = 110;
const PAUSE_BEFORE_CLICK = 300;

interface Props {
  /** The abbreviation of the steps that explain this part. */
  abbreviation: TourPart;
  /** Whether every page has such a part. Then it counts only in tours that mention it. */
  isShared?: boolean;
  /** Whether the part cannot be seen, and so cannot be highlighted. */
  isHidden?: boolean;
  children: ReactNode;
}

/** Wraps a part of a page that a tour can point at. */
export const TourTarget = observer(function TourTarget(props: Props) {
  const { abbreviation, isShared = false, isHidden = false, children } = props;
  const tours = useService(UiTours);
  const tour = tours.currentUiTour;
  const counts = !isShared || tour?.uiTourSteps.some((step) => step.abbreviation === abbreviation);

  useEffect(() => {
    if (counts) tour?.setCurrentPageUiTourComponents(abbreviation);
  }, [tour, abbreviation, counts]);

  const isLit =
    tours.isShowingTour &&
    !isHidden &&
    tour?.sortedUiTourComponentSteps[tours.currentStep]?.abbreviation === abbreviation;

  const box = useScrollIntoView<HTMLDivElement>({ when: isLit, offset: -ROOM_ABOVE });
  const isOpening = isLit && abbreviation.includes('click:');
  const click = () => box.current?.querySelector('button')?.click();
  useTimeout(click, isOpening ? PAUSE_BEFORE_CLICK : null);
  useEffect(() => (isOpening ? closeDialog : undefined), [isOpening]);

  // The element always stays, so that the part keeps its state. It has a box of its own only while it is highlighted.
  return (
    <div
      ref={box}
      className={cn(isLit ? 'rounded-card outline-2 outline-offset-4 outline-accent' : 'contents')}
    >
      {children}
    </div>
  );
});

/** Closes the dialog, because the next step is about something beneath it. */
function closeDialog(): void {
  const escape = new KeyboardEvent('keydown', { key: 'Escape', bubbles: true });
  document.querySelector('[role=dialog]')?.dispatchEvent(escape);
}

/** Wraps a part that the page layout names. */
export const pagePartTarget = ({ name, children }: PagePartProps) => (
  <TourTarget abbreviation={name} isShared>
    {children}
  </TourTarget>
);
