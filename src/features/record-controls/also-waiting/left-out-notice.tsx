import { AlertBox, type AlertBoxProps } from '@ui/alerts/alert-box';
import { Btn } from '@ui/buttons/btn';

interface Props extends Pick<AlertBoxProps, 'className' | 'children'> {
  onShow: () => void;
}

/** Names what a page leaves out at first, and leads to it. */
export function LeftOutNotice({ onShow, ...box }: Props) {
  return <AlertBox tone="blue" {...box} actions={<Btn onClick={onShow}>Show</Btn>} />;
}
