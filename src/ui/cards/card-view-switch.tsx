import { BtnGrp, type BtnGrpOption } from '../buttons/btn-grp';
import { CardBody } from './card';

interface Props<View> {
  'aria-label': string;
  options: readonly BtnGrpOption<View>[];
  selected: View;
  onSelect: (view: View) => void;
}

/** The first row of a card, or of its section, that can show its content in several ways. */
export function CardViewSwitch<View extends string>(props: Props<View>) {
  return (
    <CardBody className="py-2.5 print:hidden">
      <BtnGrp<View> {...props} size="sm" />
    </CardBody>
  );
}
