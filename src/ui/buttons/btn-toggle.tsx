import type { IconSource } from '../icons/icon';
import type { Tone } from '../theme/tone';
import { Btn, type BtnProps } from './btn';

interface BtnToggleProps extends Omit<BtnProps, 'tone'> {
  isActive: boolean;
  activeIcon?: IconSource;
  /** Replaces the label while active: "Certify?" becomes "Certified". */
  activeTitle?: string;
  activeColor?: Tone;
}

/**
 * A button that turns a tool or a panel on and off. Change `isActive` in `onClick`. For a choice that changes only the view, use
 * a `Switch`.
 */
export function BtnToggle({
  isActive,
  activeIcon,
  activeTitle,
  activeColor = 'accent',
  ...props
}: BtnToggleProps) {
  const activeLook: BtnProps = {
    variant: 'soft',
    tone: activeColor,
    icon: activeIcon ?? props.icon,
    children: activeTitle ?? props.children,
  };

  return <Btn {...props} {...(isActive && activeLook)} aria-pressed={isActive} />;
}
