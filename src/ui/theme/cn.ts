import { type ClassValue, clsx } from 'clsx';
import { extendTailwindMerge } from 'tailwind-merge';

const merge = extendTailwindMerge({
  extend: {
    theme: {
      spacing: ['control', 'control-xs', 'control-sm', 'control-lg', 'gutter', 'title-bar', 'tab-bar'],
      radius: ['control', 'card'],
      shadow: ['control', 'card', 'overlay'],
    },
  },
});

/** Joins class names; of two that set the same property, the later wins. */
export function cn(...classes: ClassValue[]): string {
  return merge(clsx(classes));
}
