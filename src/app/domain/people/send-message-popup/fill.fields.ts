import type { UserRecord } from '@app/core/session/user.record';

/** Replaces template fields such as `{{ firstName }}` with the client's details. Fields without a value stay as they are. */
export function fillFields(
  text: string | null | undefined,
  client: UserRecord | null | undefined,
  encode = (value: string) => value,
): string {
  const { firstName, lastName, email, reference, telephone } = client?.profile ?? {};
  const { companyName, companyNumber, country } = client?.company ?? {};
  const known = { firstName, lastName, email, reference, telephone, companyName, companyNumber, country };
  const details = new Map<string, unknown>(Object.entries(known));
  return (text ?? '').replace(/\{\{(.*?)\}\}/g, (field, name: string) => {
    const detail = `${details.get(name.trim()) ?? ''}`;
    return detail.trim() ? encode(detail) : field;
  });
}
