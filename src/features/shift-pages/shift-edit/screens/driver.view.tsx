import { routeView } from '@core/router/route-view';
import { useViewState } from '@core/views/use-view-state';
import type { ChoiceProps } from '@features/shifts/assigning/choice';
import { DriverChoice } from '@features/shifts/assigning/driver-choice';
import { observer } from 'mobx-react-lite';
import { ChoiceForm, ChoicePage } from '../choice-form';
import { ChoiceRoute } from './choice.route';

export const DriverView = routeView(ChoiceRoute, ({ screen }) => (
  <ChoicePage kind="driver">{(shift) => <DriverForm shift={shift} screen={screen} />}</ChoicePage>
));

const DriverForm = observer(function DriverForm(props: ChoiceProps) {
  return <ChoiceForm kind="driver" choice={useViewState(DriverChoice, props)} />;
});
