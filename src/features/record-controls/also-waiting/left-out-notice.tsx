import { AlertBox, type AlertBoxProps } from '@ui/alerts/alert-box';
import { Btn } from '@ui/buttons/btn';

interface Props extends Pick<AlertBoxProps, 'className' | 'children'> {
  onShow: () => void;
}

/** Names the records that a page leaves out at first, with a button to show them. */
export function LeftOutNotice({ onShow, ...box }: Props) {
  return <AlertBox tone="blue" {...box} actions={<Btn onClick={onShow}>Show</Btn>} />;
}
