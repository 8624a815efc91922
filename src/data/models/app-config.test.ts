import { expect, test } from 'vitest'
import packaged from '../../../config/app_config_production.json' with { type: 'json' }
import { AppConfig, CheckoutConfig, Topic, VixoRewardCarouselModel } from './app-config.ts'

const config = AppConfig.fromJson(packaged)

test('a configuration says the same after it was written back', () => {
  expect(AppConfig.fromJson(JSON.parse(JSON.stringify(config))).equals(config)).toBe(true)
  expect(Object.keys(config.toJson())).toHaveLength(24)
})

test('no secret shows in its text form', () => {
  const { aiConfig, contentStackConfig, iterable, network, sift, appsFlyer, taplytics, analytics, pubNub } = config
  const { enableEmailTracking, ...analyticsKeys } = analytics.toJson()
  const secrets = [
    aiConfig.apiKey,
    contentStackConfig.apiKey,
    contentStackConfig.deliveryToken,
    iterable.apiKey,
    network.hmacSecret,
    sift.beaconKey,
    sift.restKey,
    appsFlyer.devKey,
    taplytics.sdkKey,
    pubNub.authKey,
    pubNub.subscribeKey,
    ...Object.values(analyticsKeys),
  ].filter(Boolean)
  const printed = String(config)
  expect(secrets.filter((secret) => printed.includes(String(secret)))).toEqual([])
  expect(printed).toContain('AIConfig(apiKey: *****, model: ')
})

test('what may be missing, and tiers that nobody knows yet', () => {
  const topic = { name: 'Tarot', id: 588, title: '', description: '' }
  expect(Topic.fromJson(topic)).toMatchObject({ urlFragment: '', filters: null })
  expect(Topic.fromJson({ ...topic, filters: { toolId: 1 } }).filters?.categoryId).toBe(195)
  expect(CheckoutConfig.fromJson({ publicKey: '', scriptUrl: '', riskJsScriptUrl: '' }).isEnabled).toBe(false)
  expect(VixoRewardCarouselModel.fromJson({ type: 'Clarity', minPoint: 0, benefitsQuestionIds: [] }).type).toBe(
    'Clarity',
  )
})

test('a gap is named by its place', () => {
  const [first, ...others] = packaged.topics.mainTopics
  const topics = { ...packaged.topics, mainTopics: [first, { ...others[0], id: '635' }] }
  expect(() => AppConfig.fromJson({ ...packaged, topics })).toThrow(
    'AppConfig.topics.mainTopics[1].id: expected a whole number, found text',
  )
})
