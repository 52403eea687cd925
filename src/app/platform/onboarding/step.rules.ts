import { string } from 'zod';

/** Form rules whose messages name the field. */
export const text = (label: string, length = 1) =>
  string({ error: `${label} is a required field` })
    .trim()
    .min(1, `${label} is a required field`)
    .min(length, `${label} must be at least ${length} characters`);

export const withDigit = (label: string, length?: number) =>
  text(label, length).regex(/\d/, `${label} must be a number`);

/** A domain name with at least two parts, and no path. */
export const WEB_ADDRESS = /^(https?:\/\/)?[a-z\d-]+(\.[a-z\d-]+)*\.[a-z]{2,}\/?$/i;
