import { formatDate } from '@angular/common';
import type { Signal, WritableSignal } from '@angular/core';

import { countryOption } from '@app/core/countries/country.names';
import { DateUtils } from '@app/core/format/date.utils';
import { type Moment, dayOf } from '@app/core/format/read.date';
import { parseList } from '@app/core/helpers/parse.json';
import type { UserRecord } from '@app/core/session/user.record';
import { COUNTRY_DATA } from '@app/core/countries/country.data';
import type { Figure } from '@brio/figure';
import type { BrioOption } from '@brio/select.component';
import { type Path, readAt, writeAt } from './paths';

/** Describes how a block shows and edits one value of a record, usually a client's. */
export interface RecordField<T = UserRecord> {
  /** Name of the field within its part of the record. */
  name?: string;
  label: string;
  kind: 'text' | 'email' | 'figure' | 'choice' | 'choices' | 'day' | 'flag' | 'telephone';
  figure?: Figure;
  read: (record: T) => unknown;
  write: (record: T, value: unknown) => T;
  options?: readonly BrioOption[];
  /** Shown, but read-only here. */
  readOnly?: boolean;
  required?: boolean;
  /** Texts for a flag that is on or off. */
  flagTexts?: readonly [on: string, off: string];
  /** The value at which the flag takes something away from the client. */
  restrictsWhen?: 'on' | 'off';
}

type FieldSettings = Partial<RecordField>;
type RecordPart = 'company' | 'profile' | 'companySettings' | 'onboardingData' | 'profileSettings';

const fieldAt = (path: Path, label: string, settings: FieldSettings): RecordField => ({
  name: `${path.at(-1)}`,
  label,
  kind: 'text',
  read: (client) => readAt(client, path),
  write: (client, value) => writeAt(client, path, value),
  ...settings,
});

export function field<P extends RecordPart>(
  part: P,
  name: keyof NonNullable<UserRecord[P]> & string,
  label: string,
  settings: FieldSettings = {},
): RecordField {
  return fieldAt([part, name], label, settings);
}

/** A date without a time. It's sent as midnight UTC, so that it's the same day in every time zone. */
export function dayField<P extends RecordPart>(
  part: P,
  name: keyof NonNullable<UserRecord[P]> & string,
  label: string,
  settings: FieldSettings = {},
): RecordField {
  const baseField = field(part, name, label);
  return {
    ...baseField,
    kind: 'day',
    read: (client) => dayOf(baseField.read(client) as Moment),
    write: (client, day) => baseField.write(client, DateUtils.convertToUTCISO(day as Date | null) || null),
    ...settings,
  };
}

/** Dialling code and number as one value. */
export function telephoneField(part: 'company' | 'profile', label: string): RecordField {
  const [code, number] = [field(part, 'countryCode', ''), field(part, 'telephone', '')];
  return {
    label,
    kind: 'telephone',
    read: (client) => `${code.read(client) ?? ''}-${number.read(client) ?? ''}`,
    write: (client, value) => {
      const [dialCode, ...rest] = `${value ?? ''}`.split('-');
      return number.write(code.write(client, dialCode), rest.join('-'));
    },
  };
}

const countries = [...new Set(COUNTRY_DATA.filter(({ isHidden }) => !isHidden).map(({ name }) => name))];
export const countryChoice: FieldSettings = {
  kind: 'choice',
  options: countries.map((name) => countryOption(name, name)),
};

export const addressFields = (part: 'company' | 'profile', index: number): RecordField[] => [
  fieldAt([part, 'address', index, 'addressLine1'], 'Address line 1', {}),
  fieldAt([part, 'address', index, 'addressLine2'], 'Address line 2', {}),
  fieldAt([part, 'address', index, 'city'], 'City', {}),
  fieldAt([part, 'address', index, 'zipcode'], 'Postcode', {}),
  fieldAt([part, 'address', index, 'country'], 'Country', countryChoice),
];

/** Several choices, stored as a JSON list. Unreadable values count as no choice. */
export function choicesField<P extends RecordPart>(
  part: P,
  name: keyof NonNullable<UserRecord[P]> & string,
  label: string,
  texts: readonly string[],
  nameOf = (text: string) => text,
): RecordField {
  const baseField = field(part, name, label);
  return {
    ...baseField,
    kind: 'choices',
    options: texts.map((text) => ({ name: nameOf(text), value: text })),
    read: (client) => parseList(baseField.read(client)) ?? [],
    write: (client, selected) => baseField.write(client, JSON.stringify(selected ?? [])),
  };
}

export const choiceOf = (values: readonly string[], nameOf = (value: string) => value): FieldSettings => ({
  kind: 'choice',
  options: values.map((value) => ({ name: nameOf(value), value })),
});

/** Returns the value as text, or "-" if it's empty. */
export function textOf({ kind, options = [], flagTexts = ['Yes', 'No'] }: RecordField<any>, value: unknown): string {
  if (kind === 'flag') return flagTexts[value ? 0 : 1];
  if (kind === 'day') return value ? formatDate(value as Date, 'dd MMM y', 'en-US') : '-';
  if (kind === 'telephone') return `${value}`;
  const nameOf = (item: unknown) => options.find((option) => option.value === item)?.name || `${item ?? ''}`;
  return (Array.isArray(value) ? value.map(nameOf).join(', ') : nameOf(value)) || '-';
}

/** Returns `into` with the given fields copied from `from`, except for read-only ones. */
export function copyFields<T>(into: T, from: T, fields: readonly RecordField<T>[]): T {
  return fields
    .filter(({ readOnly }) => !readOnly)
    .filter((recordField) => !isSameValue(recordField, into, from))
    .reduce((record, { read, write }) => write(record, read(from)), into);
}

export function isSameValue<T>({ read }: RecordField<T>, first: T, second: T): boolean {
  return JSON.stringify(read(first) ?? '') === JSON.stringify(read(second) ?? '');
}

/** Holds a record for its blocks, both as saved and with unsaved changes. */
export interface RecordHolder<T> {
  readonly original: Signal<T | null | undefined>;
  readonly modified: WritableSignal<T | null | undefined>;
  reset(fields?: readonly RecordField<T>[]): void;
  update(fields?: readonly RecordField<T>[]): Promise<boolean>;
}
