import { expect, test } from "vitest";
import { readSettings } from "./settings";

test.each([
  ["PORT", "80800"],
  ["OPERATOR", "yes"],
  ["BEHIND_PROXY", "true"],
  ["TEST_ZIP", "no/such.zip"],
  ["ADMIN", "anna"],
  ["SHELL_ORIGINS", "https://lake.example, https://lake.example/"],
])("a mistyped %s is told and not passed over", (name, value) => {
  expect(() => readSettings({ [name]: value })).toThrow(name);
});
