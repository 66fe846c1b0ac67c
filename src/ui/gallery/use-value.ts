import { useState } from 'react';

/** Lets the reader try out an input in the gallery: `<TextInput {...useValue('')} />`. */
export function useValue<Value>(initial: Value) {
  const [value, onChange] = useState(initial);
  return { value, onChange };
}
