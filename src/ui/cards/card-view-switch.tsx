import type { ReactNode } from 'react';
import { BtnGrp, type BtnGrpOption } from '../buttons/btn-grp';
import { CardBody } from './card';

interface Props<View> {
  'aria-label': string;
  options: readonly BtnGrpOption<View>[];
  selected: View;
  onSelect: (view: View) => void;
  /** A further option, at the end of the row. */
  children?: ReactNode;
}

/** Lets the user choose how a card shows its content. Put it in the first row of the card, or of a section. */
export function CardViewSwitch<View extends string>({ children, ...props }: Props<View>) {
  return (
    <CardBody className="flex flex-wrap items-center justify-between gap-x-4 gap-y-2 py-2.5 print:hidden">
      <BtnGrp<View> {...props} size="sm" />
      {children}
    </CardBody>
  );
}
