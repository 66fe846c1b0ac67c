import { routeView } from '@core/router/route-view';
import { useViewState } from '@core/views/use-view-state';
import type { ChoiceProps } from '@features/shifts/assigning/choice';
import { TrailerChoice } from '@features/shifts/assigning/trailer-choice';
import { observer } from 'mobx-react-lite';
import { ChoiceForm, ChoicePage } from '../choice-form';
import { ChoiceRoute } from './choice.route';

export const TrailerView = routeView(ChoiceRoute, ({ screen }) => (
  <ChoicePage kind="trailer">{(shift) => <TrailerForm shift={shift} screen={screen} />}</ChoicePage>
));

const TrailerForm = observer(function TrailerForm(props: ChoiceProps) {
  return <ChoiceForm kind="trailer" choice={useViewState(TrailerChoice, props)} />;
});
