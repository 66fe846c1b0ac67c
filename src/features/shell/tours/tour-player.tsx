import { useViewState } from '@core/views/use-view-state';
import { Btn } from '@ui/buttons/btn';
import { Markdown } from '@ui/text/markdown';
import { observer } from 'mobx-react-lite';
import { TourPlayerState } from './tour-player-state';

/** Offers the screen's tour in a corner, and then leads through it. */
export const TourPlayer = observer(function TourPlayer() {
  const player = useViewState(TourPlayerState, {});
  const { currentUiTour: tour, currentStepDetails: step, steps, tours } = player;
  if (!tour || !step) return null;

  const isStarted = tours.isShowingTour;

  // Stays above everything that a step opens, such as a popover, and can still be used there.
  return (
    <section
      aria-label="Tour"
      data-react-aria-top-layer
      className="fixed right-4 bottom-[calc(var(--tab-bar-height,0px)+1rem)] z-100001 grid w-80 max-w-[calc(100vw-2rem)] animate-pop-in gap-3 rounded-card border bg-raised p-4 shadow-overlay print:hidden"
    >
      <div aria-live="polite" className="grid gap-1">
        {isStarted && (
          <p className="text-xs text-ink-muted">{`Step ${tours.currentStep + 1} of ${steps.length}`}</p>
        )}
        <p className="font-semibold wrap-anywhere">{isStarted ? step.name : tour.name}</p>
        <Markdown text={isStarted ? step.content : tour.description} className="text-ink-muted" />
      </div>

      <div className="flex justify-end gap-2">
        <Btn size="sm" variant="ghost" className="mr-auto" onClick={player.skip}>
          Skip
        </Btn>
        {isStarted ? (
          <>
            {tours.currentStep > 0 && (
              <Btn size="sm" onClick={player.previousStep}>
                Back
              </Btn>
            )}
            <Btn size="sm" variant="primary" onClick={player.nextStep}>
              {player.isOnLastStep ? 'Finish' : 'Next'}
            </Btn>
          </>
        ) : (
          <Btn size="sm" variant="primary" onClick={player.start}>
            Start Tour
          </Btn>
        )}
      </div>
    </section>
  );
});
