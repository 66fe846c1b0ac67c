import { digitsOf } from './digits-of';

/** "+16305550110" gives "(630) 555-0110". */
export function formatPhoneNumber(number: string): string | null {
  const parts = /^1?(\d{3})(\d{3})(\d{4})$/.exec(digitsOf(number));
  return parts ? `(${parts[1]}) ${parts[2]}-${parts[3]}` : number || null;
}
