import { Btn } from '../buttons/btn';

interface Props {
  label: string;
  isOpen: boolean;
  onClick: () => void;
}

/**
 * Folds a card's content away, from anywhere in the card's header. Put it first among the card's actions:
 * it shows as the last of them, and the others stay within reach above it.
 */
export function FoldButton({ label, isOpen, onClick }: Props) {
  return (
    <Btn
      variant="ghost"
      icon={isOpen ? 'chevron-down' : 'chevron-right'}
      aria-label={label}
      tooltip=""
      aria-expanded={isOpen}
      className="static order-last cover-parent aria-expanded:bg-transparent"
      onClick={onClick}
    />
  );
}
